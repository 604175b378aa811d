/*
 * Plays and mixes sounds without a sound device and checks their timing, their loudness and how
 * bad files are turned away. Two ways lead to the mixer: through an AudioSource, whose time passes
 * with the app's frames, or through a Voice that the test builds itself, adds to the Mixer and
 * mixes into its own buffer. The voices are kept by shared pointers, so a test can see afterwards
 * whether one still plays or was dropped.
 */
#include "core/files/file_io.h"
#include "core/files/there.h"
#include "engine/app/app.h"
#include "engine/assets/assets.h"
#include "engine/scene/scene_object.h"
#include "engine/sound/audio_source.h"
#include "tests/support/memory_taken.h"

using namespace Tolvaran;
using namespace Tolvaran::Engine;

struct SoundTest : testing::Test {
  void SetUp() override {
    // Fixes the length of a frame, so that a number of frames stands for a known time.
    App::start({.screen = Screen::None, .frameSeconds = 0.05f});
    source = SceneObject::create("source")->add<AudioSource>();
    clip = Assets::sound("Assets/Dwy/Sound/UI/Click.mp3");
    if (!clip) GTEST_SKIP() << "the sounds have not been made";
  }
  void TearDown() override { App::finish(); }
  // Rounds up and adds one frame to be surely past the end: 0.12 seconds are 2.4 frames, which
  // gives 3 + 1 = 4. The 0.05 must agree with the one in SetUp().
  int framesFor(float seconds) { return int(std::ceil(seconds / 0.05f)) + 1; }
  AudioSource* source = nullptr;
  AudioClip* clip = nullptr;
};

TEST_F(SoundTest, EndsAfterItsLengthWithoutADevice) {
  source->setClip(clip);
  source->play();
  App::frame();
  EXPECT_TRUE(source->playing());
  App::frames(framesFor(clip->length()));
  EXPECT_FALSE(source->playing());

  source->setLoop(true);
  source->play();
  // Three times its length, by which a sound that does not repeat would have ended.
  App::frames(3 * framesFor(clip->length()));
  EXPECT_TRUE(source->playing());
  source->pause();
  EXPECT_FALSE(source->playing());

  source->setClip(nullptr);
  // Playing without a clip is allowed and does nothing.
  source->play();
  EXPECT_FALSE(source->playing());
}

TEST_F(SoundTest, MixesWithTheVolumeOfItsGroup) {
  // Mixes the whole clip once and gives back its greatest distance from zero. The volume is set on
  // "MainVoice" while the voice plays in "Voice/Talk", so the result also shows that the setting
  // reaches that group.
  auto loudest = [&](float decibels, AudioClip* clip) {
    Mixer::setValue("MainVoice", decibels);
    auto voice = std::make_shared<Voice>();
    voice->reader = std::make_unique<AudioClip::Reader>(clip);
    voice->group = Mixer::findGroup("Voice/Talk");
    voice->playing = true;
    Mixer::add(voice);
    // Two samples for each moment, left and right, and 100 moments more than the clip has, so that
    // the voice comes to its end within this one call. mix() counts moments, hence the half below.
    std::vector<float> samples(size_t(clip->length() * Mixer::Rate + 100) * 2);
    Mixer::mix(samples.data(), int(samples.size() / 2));
    EXPECT_FALSE(voice->playing);
    return std::abs(
        *std::max_element(samples.begin(), samples.end(), [](float a, float b) { return std::abs(a) < std::abs(b); }));
  };
  float plain = loudest(-20, clip);
  EXPECT_GT(plain, 0.001f);
  // Twenty decibels less are a tenth of the amplitude. At -80 the group is fully silent, not
  // merely faint.
  EXPECT_NEAR(loudest(-40, clip) / plain, 0.1f, 0.001f);
  EXPECT_EQ(loudest(-80, clip), 0);
  const auto loud = AudioClip::load(TOLVARAN_SOURCE "/tests/engine/loud.ogg");  // a thousand times what a device plays
  // At -40 decibels the factor is 0.01. The result is 0.01 and not 10, so the samples are held to
  // 1 before the volume is applied.
  EXPECT_NEAR(loudest(-40, loud), 0.01f, 0.001f);
}

TEST_F(SoundTest, DamagedFilesAreNone) {
  std::string file = testing::TempDir() + "damaged.ogg";
  writeFile(file, "OggS, but nothing else");
  EXPECT_FALSE(AudioClip::load(file));
  // A sound with what looks like the heads of ever more pages behind it: to search through all takes minutes.
  const std::string head =
      "OggS" + std::string(10, '\0') + "from" + std::string(4, '\0') + "wron" + std::string(256, '\xff');
  std::string endless = Assets::bytes("Assets/Dwy/Sound/UI/Click.ogg").value();
  const std::string silent(endless.size(), '\0');
  // One text begins with a real sound, the other with as many zero bytes. Each is filled with
  // about 70,000 page heads of 282 bytes, and each head announces 255 * 255 bytes that do not
  // follow.
  for (std::string text : {endless, silent}) {
    while (text.size() < 20'000'000) text += head;
    writeFile(file, text);
    EXPECT_FALSE(AudioClip::load(file));
  }
  // Tables of four million places, full or empty, which would fill the stack of the sound device's thread, and 256
  // larger ones, which take four gigabytes
  for (const std::string name : {"large_table.ogg", "empty_table.ogg", "many_tables.ogg"}) {
    const std::string file = TOLVARAN_SOURCE "/tests/engine/" + name;
    // load() also refuses a file that is not there, so without this check a wrong path would pass
    // for a refused table.
    EXPECT_TRUE(isFile(file));
    EXPECT_LT(memoryTaken([&] { EXPECT_FALSE(AudioClip::load(file)); }), 1000) << name;
  }
  EXPECT_FALSE(AudioClip::load(file + ".missing"));
  EXPECT_EQ(Assets::sound("Sound/Nothing"), nullptr);
  remove(file.c_str());
}

TEST_F(SoundTest, TheOldestOfTooManyGivesWay) {
  // Weak pointers, since strong ones would keep the voices alive and hide which of them the mixer
  // has dropped.
  std::vector<std::weak_ptr<Voice>> all;
  EXPECT_EQ(source->playOnce(clip), source->playOnce(clip));  // in one moment nobody hears two
  for (int i = 0; i < 1000; ++i) {
    all.push_back(source->playOnce(clip, 1, 0.01f));
    // Moves the clock on, or the next call would fall into the same moment and give the same voice
    // again.
    Mixer::advance(0.001f);
  }
  EXPECT_LT(std::ranges::count_if(all, [](auto& voice) { return !voice.expired(); }), 100);
  EXPECT_FALSE(all.back().expired());
}

TEST_F(SoundTest, IsMixedAtAnySpeed) {
  auto voice = std::make_shared<Voice>();
  voice->reader = std::make_unique<AudioClip::Reader>(clip);
  voice->loop = voice->playing = true;
  // At this pitch one step leaps over the whole clip countless times. The reader must still find a
  // place within the loop, and a single mix must not end the voice.
  voice->pitch = 1e30f;
  Mixer::add(voice);
  std::vector<float> samples(2000);
  Mixer::mix(samples.data(), 1000);
  EXPECT_TRUE(voice->playing);
}

TEST_F(SoundTest, WhatTakesLongerThanItLastsFallsSilent) {
  std::vector<std::shared_ptr<Voice>> all;
  for (int i = 0; i < 100; ++i) {
    auto& voice = all.emplace_back(std::make_shared<Voice>());
    voice->reader = std::make_unique<AudioClip::Reader>(clip);
    voice->loop = voice->playing = true;
    voice->pitch = 1e30f;
    Mixer::add(voice);
  }
  std::vector<float> samples(2000);
  // One such voice may pass, but a hundred cost more time than the sound they fill lasts. After
  // 200 rounds the mixer must have stopped them all.
  for (int i = 0; i < 200; ++i) Mixer::mix(samples.data(), 1000);
  EXPECT_TRUE(std::ranges::none_of(all, [](auto& voice) { return voice->playing; }));
}
