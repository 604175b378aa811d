#!/usr/bin/env python3
"""Writes the dictionary by which Chinese lines break between words, from the game's own texts.

A word is the name of something, a common particle, or characters that stand together far more often than chance has
it, with different neighbours. Each comes with how often the texts have it. Four characters are two words: a line may end
between them.
"""
import argparse
import math
import re
from collections import Counter, defaultdict
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
OUT = ROOT / 'data/Settings/Jieba/dict.txt'
RUN = re.compile('[\u4e00-\u9fbb]+')
NAME = re.compile('<DisplayName>([\u4e00-\u9fbb]{2,3})</DisplayName>')
PARTICLES = '''我们 你们 他们 她们 它们 自己 什么 怎么 这个 那个 这些 那些 这里 那里 没有 不是 不能 不会 不要 不得 不再 不到 不过
只有 只要 只能 只是 如果 因为 所以 但是 而且 或者 以及 以后 以前 之后 之前 之中 之间 之上 之下 已经 正在 可以 可能 能够 应当 需要
必须 现在 然后 于是 虽然 不但 并且 还有 还是 就是 也是 都是 一个 一位 一名 一件 一次 一种 一些 一样 一切 一直 一般 其他 其中 所有
任何 每个 每天 每次 时候 时间 地方 东西 事情 无法 无人 有人 有些 有时 开始 结束 继续 进行 使用 获得 得到 失去 增加 减少 提高 降低
最后 最大 此后 生长 丢下 牧童'''.split()
LOOSE = re.compile('[的了是有被在和与你我他]')  # seldom within a word
LEAST = 6  # times that a word stands in the texts
COHESION = 3.5
FREEDOM = 1.2  # of its neighbours, as entropy


def texts():
    for file in sorted((ROOT / 'data/Settings').rglob('*')):
        own = file.suffix in ('.xml', '.txt') and 'Language' not in file.parts and 'RPG' not in file.parts
        words = 'CodeDictionary' in file.parts and file.suffix == '.txt'
        if (own and 'Jieba' not in file.parts) or words:
            yield file.read_text(encoding='utf-8', errors='ignore')


def entropy(neighbours):
    total = sum(neighbours.values())
    return -sum(n / total * math.log(n / total) for n in neighbours.values())


def main():
    corpus = list(texts())
    names = {name for text in corpus for name in NAME.findall(text)}
    runs = [run for text in corpus for run in RUN.findall(text)]
    counts, before, after = Counter(), defaultdict(Counter), defaultdict(Counter)
    for number, run in enumerate(runs):
        for length in range(1, 4):
            for at in range(len(run) - length + 1):
                word = run[at:at + length]
                counts[word] += 1
                if 1 < length < 4:  # the end of a run is free: each counts as another neighbour
                    before[word][run[at - 1] if at else number] += 1
                    after[word][run[at + length] if at + length < len(run) else number] += 1
    letters = sum(n for word, n in counts.items() if len(word) == 1)

    def holds_together(word):
        parts = [(word[:i], word[i:]) for i in range(1, len(word))]
        return min(math.log(counts[word] * letters / (counts[a] * counts[b])) for a, b in parts) > COHESION

    found = {word for word, n in counts.items()
             if 1 < len(word) < 4 and n >= LEAST and holds_together(word)
             and min(entropy(before[word]), entropy(after[word])) > FREEDOM}
    firm = {word for word in found | names if not LOOSE.search(word)}
    words = sorted(firm | set(PARTICLES), key=lambda word: (-counts[word], word))
    OUT.parent.mkdir(exist_ok=True)
    OUT.write_text(''.join(f'{word} {max(counts[word], 1)}\n' for word in words), encoding='utf-8')


if __name__ == '__main__':
    argparse.ArgumentParser(description=__doc__).parse_args()
    main()
