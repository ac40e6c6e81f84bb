/*
 * Checks the audio system by posting events and measuring what the mixer gives out. Load adds a
 * small bank of a looping hum, a short click and a long bang, with the events that play, stop or
 * mute them; the tests of shipped sounds load real banks instead. Mix takes the place of the sound
 * device: it runs frames, pulls blocks from the mixer and returns the loudness on the left and
 * right. Voices move on as blocks are pulled, so a test must mix before it looks at what has
 * ended.
 */
using System.Globalization;
using System.Numerics;

namespace Engine.Tests.Sound;

public sealed class AudioTests : RuntimeTest
{
    private readonly AudioSystem _audio;
    private readonly SceneObject _speaker;

    public AudioTests()
    {
        _audio = Runtime.Current.Get<AudioSystem>();
        // With a device the mixer waits for its blocks to be pulled, which Mix does.
        _audio.Mixer.HasDevice = true;

        // At this volume the mixer does not turn down sounds that go on for long.
        _audio.Volume = 0.15f;
        _speaker = new SceneObject("Speaker");
        // Speaker and ears both stay at the origin, so a sound on the speaker is heard equally on
        // both sides until a test moves it.
        new SceneObject("Ears").AddComponent<AudioListener>();
    }

    [Fact]
    public void PostingGivesAnIdOnlyWhenSomethingPlays()
    {
        Load();
        Assert.Equal(0u, _audio.Post("Unknown", _speaker));
        // This event only stops sounds, so there is no voice whose id could be returned.
        Assert.Equal(0u, _audio.Post("StopHum", _speaker));
        var hum = _audio.Post("Hum", _speaker);
        var other = _audio.Post("Hum");
        Assert.NotEqual(0u, hum);
        Assert.NotEqual(hum, other);
        Mix(1);
        Assert.True(_audio.IsPlaying(hum));

        _audio.Post("StopHum", _speaker);
        // Longer than the event's fade of 0.1 seconds. Stopping on the speaker must leave the hum
        // that was posted without an object.
        Mix(0.3f);
        Assert.False(_audio.IsPlaying(hum));
        Assert.True(_audio.IsPlaying(other));
        Assert.Equal(1, _audio.VoiceCount);

        _audio.Stop(other, fadeSeconds: 0.1f);
        // Halfway through the fade the sound must still be heard.
        Assert.True(Mix(0.05f).Left > 0);
        Mix(0.1f);
        Assert.Equal(0, _audio.VoiceCount);
        _speaker.DestroyNow();
        Assert.Equal(0u, _audio.Post("Hum", _speaker));
    }

    /// <summary>
    /// The last two numbers are not loudness values: they are compared with each other and with
    /// zero, to say which side is louder or whether there is silence. At z = 60 the speaker is
    /// beyond the hum's reach of 50.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, 1)]
    [InlineData(10, 0, 0.1f, 0.9f)]
    [InlineData(-10, 0, 0.9f, 0.1f)]
    [InlineData(0, 60, 0, 0)]
    public void PlacesAreHeardWhereTheyAre(float x, float z, float left, float right)
    {
        Load();
        _speaker.Transform.Position = new Vector3(x, 0, z);
        _audio.Post("Hum", _speaker);
        var heard = Mix(0.2f);
        if (left == right)
        {
            Assert.Equal(heard.Left, heard.Right, 0.001f);
            Assert.Equal(left > 0, heard.Left > 0);
        }
        else
        {
            Assert.Equal(left > right, heard.Left > 3 * heard.Right);
            Assert.Equal(right > left, heard.Right > 3 * heard.Left);
        }

        // Of a speaker that is seen only in a picture, the place does not matter.
        _audio.IgnorePlace(_speaker);
        // The first call lets the change settle, the second one measures. Even the speaker that
        // was out of reach must now be heard.
        Mix(0.2f);
        heard = Mix(0.2f);
        Assert.Equal(heard.Left, heard.Right, 0.001f);
        Assert.True(heard.Left > 0);
    }

    [Fact]
    public void SwitchesParametersAndBusesChangeWhatIsHeard()
    {
        Load();
        // With the switch on Wood, Step plays the click, which is over within 0.1 seconds. Without
        // an object the switch does not apply, and Step falls back to the hum.
        _audio.SetSwitch("Ground", "Wood", _speaker);
        _audio.Post("Step", _speaker);
        Mix(0.1f);
        Assert.Equal(0, _audio.VoiceCount);
        _audio.Post("Step");
        Mix(0.1f);
        Assert.Equal(1, _audio.VoiceCount);

        var full = Mix(0.1f).Left;
        _audio.SetParameter("Danger", 1);
        Mix(0.1f);
        // At 1 the hum's curve gives 0.25, so the range lies around a quarter of the full
        // loudness.
        Assert.InRange(Mix(0.1f).Left, full * 0.15f, full * 0.4f);
        // Sets the value for the speaker alone. The hum belongs to no object and must keep
        // following the general value, still 1.
        _audio.SetParameter("Danger", 0, _speaker);
        Assert.InRange(Mix(0.1f).Left, full * 0.15f, full * 0.4f);
        _audio.ResetParameter("Danger");
        Mix(0.1f);
        Assert.InRange(Mix(0.1f).Left, full * 0.6f, full * 1.6f);

        // Quiet and Loud play nothing themselves; they mute and unmute buses, and the hum goes
        // silent without ending.
        _audio.Post("Quiet");
        Mix(0.1f);
        Assert.Equal(0, Mix(0.1f).Left);
        _audio.Post("Loud");
        Mix(0.1f);
        Assert.InRange(Mix(0.1f).Left, full * 0.6f, full * 1.6f);
    }

    [Fact]
    public void AnEventMayPlayItsSoundDeeper()
    {
        Load();
        var (usual, deep) = (_audio.Post("Bang"), _audio.Post("DeepBang"));
        // The bang decays over 3 seconds and has ended after 4. Played deeper it also runs slower,
        // so it is still there now but gone by 7.
        Mix(4);
        Assert.False(_audio.IsPlaying(usual));
        Assert.True(_audio.IsPlaying(deep));
        Mix(3);
        Assert.False(_audio.IsPlaying(deep));
    }

    [Fact]
    public void AControlledSoundTakesItsTimeToGrowAndToFade()
    {
        // Takes 0.4 seconds to grow and 1 second to fade. Half a second after the change to Low
        // the sound is therefore partly down, and after 1.1 seconds silent.
        var swell = new SoundControl { StateGroup = "Combat", States = { ["High"] = 1 }, Rise = 0.4f, Fall = 1 };
        Add(new AudioBank
        {
            Sounds = [new SoundPatch { Name = "Layer", Layers = [new ToneLayer { Pitch = AnimationCurve.Constant(441), Hold = 6 }], Controls = [swell] }],
            Cues = [new SoundCue { Name = "Layer", Play = ["Layer"] }],
        });
        _audio.SetState("Combat", "High");
        _audio.Post("Layer");
        var full = Mix(0.3f).Left;
        Assert.True(full > 0);

        _audio.SetState("Combat", "Low");
        Assert.InRange(Mix(0.5f).Left, full * 0.1f, full * 0.8f);
        Mix(0.6f);
        Assert.Equal(0, Mix(0.1f).Left);

        _audio.SetState("Combat", "High");
        Assert.InRange(Mix(0.2f).Left, full * 0.1f, full * 0.8f);
        Assert.True(Mix(0.4f).Left > full * 0.8f);
    }

    [Theory]
    [InlineData("MatchMusic", "Combat", "Tension", "Combat_High")]
    [InlineData("MatchMusic", "Combat", "Combat_Low", "Combat_Final")]
    [InlineData("TdmMusic", "tdm_music", "match_start", "match_1min")]
    public void ShippedMusicGrowsWithTheMatch(string music, string group, string calm, string hot)
    {
        Add(Runtime.Current.Get<AssetDatabase>().Load<AudioBank>("Music")!);
        var quiet = Heard(calm);

        // The music's further layers may still be rendering.
        Assert.True(SpinWait.SpinUntil(() => Heard(hot) > quiet * 1.04f, TimeSpan.FromSeconds(30)));

        // Starts the music afresh in the given state. It first waits for a sound, as rendering may
        // not be done, then averages 200 measurements over 4 seconds, so that single notes count
        // for little.
        float Heard(string state)
        {
            _audio.StopAll();
            Mix(0.1f);
            _audio.SetState(group, state);
            _audio.Post(music);
            Assert.True(SpinWait.SpinUntil(() => Mix(0.02f).Left > 0, TimeSpan.FromMinutes(2)));
            return Enumerable.Range(0, 200).Average(_ => Mix(0.02f).Left);
        }
    }

    /// <summary>
    /// Hum allows three voices at a time. In the third row the fourth sound ends the one at 30,
    /// leaving 0, 2 and 3; the fifth, at 10, is then the quietest itself and does not play.
    /// </summary>
    [Theory]
    [InlineData("0 0 0 0 0", "2 3 4")] // of equally loud sounds, the oldest ends
    [InlineData("30 0 0 0", "1 2 3")]
    [InlineData("0 30 0 0 10", "0 2 3")]
    [InlineData("0 0 0 30", "0 1 2")] // a distant new sound does not end any other
    public void OneSoundTooManyEndsTheQuietest(string distances, string heard)
    {
        Load();
        uint[] ids = [.. distances.Split(' ').Select(distance => _audio.Post("Hum", Place(float.Parse(distance, CultureInfo.InvariantCulture))))];
        Assert.Equal(heard, string.Join(' ', Enumerable.Range(0, ids.Length).Where(i => _audio.IsPlaying(ids[i]))));
        Mix(0.1f);
        Assert.Equal(3, _audio.VoiceCount);
    }

    [Fact]
    public void WhatHappensSeveralTimesInOneMomentAndPlaceIsHeardOnce()
    {
        Load();
        var hum = _audio.Post("Hum", _speaker);
        Mix(0.1f);
        // A hum already looping on the same object is returned, even 0.1 seconds later.
        Assert.Equal(hum, _audio.Post("Hum", _speaker));
        _audio.Stop(hum);
        var first = _audio.Post("Bang", _speaker);
        // In the same moment a bang one unit away counts as the same one, while five units away it
        // is another. After 0.1 seconds it is new even at the same place, which makes three bangs;
        // the hum has ended by then.
        Assert.Equal(first, _audio.Post("Bang", Place(1)));
        Assert.NotEqual(first, _audio.Post("Bang", Place(5)));
        Mix(0.1f);
        Assert.NotEqual(first, _audio.Post("Bang", _speaker));
        Assert.Equal(3, _audio.VoiceCount);
    }

    [Fact]
    public void WhatGoesAlongBeginsAndEndsWithTheSoundItself()
    {
        Load();
        var song = _audio.Post("Duet", _speaker);
        Mix(0.1f);
        // One id stands for both voices, the hum and the bang along with it, so a single Stop must
        // end both.
        Assert.Equal(2, _audio.VoiceCount);
        _audio.Stop(song);
        Mix(0.1f);
        Assert.Equal(0, _audio.VoiceCount);
    }

    [Fact]
    public void OthersStepBackBehindWhoMattersMost()
    {
        Load();
        _audio.Post("Hum", _speaker);
        Mix(0.1f);
        var full = Mix(0.1f).Left;
        _audio.Ducking = 0.5f;
        Mix(0.1f);
        // Half the loudness is expected, as nobody has the focus yet.
        Assert.InRange(Mix(0.1f).Left, full * 0.3f, full * 0.7f);
        _audio.Focus = _speaker;
        Mix(0.1f);
        Assert.InRange(Mix(0.1f).Left, full * 0.75f, full * 1.4f);

        // A hit on the focused animal plays on another object, but at the same place.
        _audio.Focus = Place(0);
        Mix(0.1f);
        Assert.InRange(Mix(0.1f).Left, full * 0.75f, full * 1.4f);
        // Away from the focus the speaker is ducked again and is also farther from the ears, hence
        // the lower range.
        _speaker.Transform.Position = new Vector3(0, 0, 8);
        Mix(0.1f);
        Assert.InRange(Mix(0.1f).Left, full * 0.1f, full * 0.5f);
    }

    [Fact]
    public void WhoMattersMostStandsOutOfACrowd()
    {
        Load();
        _audio.Volume = 1;
        _speaker.Transform.Position = new Vector3(4, 0, 0);
        _audio.Focus = _speaker;
        _audio.Post("Hum", _speaker);
        // Two others and the speaker make three, the most the hum allows. Each needs its own
        // object, since a second hum on the same one would return the first.
        for (var i = 0; i < 2; i++)
        {
            var other = new SceneObject("Other");
            other.Transform.Position = new Vector3(-4, 0, 0);
            _audio.Post("Hum", other);
        }

        // The crowd is on the left and the focused speaker on the right. Loudness as a whole may
        // change, so the test compares the ratio of the two, which must drop to between 50 and 85
        // percent of its first value.
        var (crowd, own) = Mix(0.02f);
        var (calmCrowd, calmOwn) = Mix(1);
        Assert.InRange(calmCrowd / calmOwn, 0.5f * crowd / own, 0.85f * crowd / own);
    }

    /// <summary>
    /// At full volume a lasting hum must fall to between 0.2 and 0.6 of its first loudness; at
    /// 0.15, the volume the other tests rely on, it must stay within 5 percent.
    /// </summary>
    [Theory]
    [InlineData(1, 0.2f, 0.6f)]
    [InlineData(0.15f, 0.95f, 1.05f)]
    public void WhatStaysLoudIsTurnedDownWithinSeconds(float volume, float least, float most)
    {
        Load();
        _audio.Volume = volume;
        _audio.Post("Hum", _speaker);
        var begun = Mix(0.5f).Left;
        Assert.InRange(Mix(5).Left / begun, least, most);
    }

    [Fact]
    public void AmbientObjectsSoundAsLongAsTheyAreThere()
    {
        Load();
        var river = _speaker.AddComponent<AudioAmbient>();
        river.Event = "Hum";
        Assert.Equal(0, _audio.VoiceCount);
        // Setting the event starts nothing by itself; the sound begins with the next frame.
        Frames(1);
        Assert.True(_audio.IsPlaying(river.PlayingId));
        _speaker.Destroy();
        Frames(2);
        Mix(0.3f);
        Assert.Equal(0, _audio.VoiceCount);
    }

    [Fact]
    public void WhatADestroyedObjectSoundedLikeStaysWhereItWas()
    {
        Load();
        var template = SceneObject.CreateTemplate("Shot");
        var shot = template.Instantiate(new Vector3(10, 0, 0), Quaternion.Identity);
        _audio.SetSwitch("Ground", "Wood", shot);
        _audio.Post("Bang", shot);
        shot.Destroy();
        // Just over a second, 61/60, after which the pool gives the object out again.
        Frames(61);

        // The pool may reuse the destroyed object for the next shot.
        Assert.Same(shot, template.Instantiate(new Vector3(-10, 0, 0), Quaternion.Identity));
        var (left, right) = Mix(0.1f);
        // The object is now on the left, but its bang must still come from the right, where it was
        // destroyed.
        Assert.True(right > 3 * left);
        // The reused object must have lost its Wood switch. Step then plays the hum, which lasts
        // and makes two voices with the bang; the click would be over already.
        _audio.Post("Step", shot);
        Mix(0.2f);
        Assert.Equal(2, _audio.VoiceCount);
    }

    [Fact]
    public void VoicesEndWithoutADeviceToo()
    {
        Load();
        // Nobody pulls blocks now, so the passing of frames alone must end the click: it still
        // plays after one frame and is gone after 21, about 0.35 seconds.
        _audio.Mixer.HasDevice = false;
        var click = _audio.Post("Click", _speaker);
        Frames(1);
        Assert.True(_audio.IsPlaying(click));
        Frames(20);
        Assert.Equal(0, _audio.VoiceCount);
    }

    [Theory]
    [InlineData("CommonSounds")]
    [InlineData("Music")]
    [InlineData("PlayerSounds")]
    [InlineData("WeaponSounds")]
    [InlineData("ArenaSounds")]
    public void ShippedSoundsAreWholeAndClean(string name)
    {
        var bank = Runtime.Current.Get<AssetDatabase>().Load<AudioBank>(name)!;
        Assert.Empty(Logged);
        // A sound name that a cue plays, offers as a choice or stops must exist in the same bank.
        foreach (var cue in bank.Cues)
            Assert.All(cue.Play.Concat(cue.Along).Concat(cue.Choices.Values).Concat(cue.Stop), sound => Assert.Contains(bank.Sounds, source => source.Name == sound));

        Parallel.ForEach(bank.Sounds, static source =>
        {
            foreach (var clip in source.Render())
            {
                // A sound that does not begin and end at silence clicks; a loop must continue at its own beginning.
                var (first, last) = (clip.Samples[0], clip.Samples[^clip.Channels]);
                // Loops may last up to 120 seconds, single sounds up to 8.
                Assert.InRange(clip.Seconds, 0.03f, source.Loop ? 120 : 8);
                Assert.True(Math.Abs(source.Loop ? first - last : last) < 2000, source.Name);
                // A mean far from zero would mean a wave shifted to one side.
                Assert.InRange(clip.Samples.Average(static sample => (double)sample), -700, 700);
            }
        });
    }

    private void Load()
    {
        var hum = new SoundPatch
        {
            Name = "Hum",
            Loop = true,
            Reach = 50,
            Limit = 3,
            Layers = [new ToneLayer { Pitch = AnimationCurve.Constant(441), Hold = 1 }],
            Controls = [new SoundControl { Parameter = "Danger", Curve = AnimationCurve.Linear(0, 1, 1, 0.25f) }],
        };
        var click = new SoundPatch { Name = "Click", Layers = [new ToneLayer { Decay = 0.05f }] };
        var bang = new SoundPatch { Name = "Bang", Reach = 50, Layers = [new ToneLayer { Pitch = AnimationCurve.Constant(441), Decay = 3 }] };
        Add(new AudioBank
        {
            Sounds = [hum, click, bang],
            Cues =
            [
                new SoundCue { Name = "Hum", Play = ["Hum"] },
                new SoundCue { Name = "Click", Play = ["Click"] },
                new SoundCue { Name = "Duet", Play = ["Hum"], Along = ["Bang"] },
                new SoundCue { Name = "Bang", Play = ["Bang"] },
                new SoundCue { Name = "DeepBang", Play = ["Bang"], Pitch = -12 },
                new SoundCue { Name = "StopHum", Stop = ["Hum"], Fade = 0.1f },
                new SoundCue { Name = "Step", Switch = "Ground", Choices = { ["Wood"] = "Click" }, Play = ["Hum"] },
                new SoundCue { Name = "Quiet", Mute = SoundBuses.Effects },
                new SoundCue { Name = "Loud", Unmute = SoundBuses.All },
            ],
        });
    }

    private static SceneObject Place(float distance)
    {
        var made = new SceneObject("Place");
        made.Transform.Position = new Vector3(0, 0, distance);
        return made;
    }

    /// <summary>
    /// Blocks until the bank is added, so a test can post right after.
    /// </summary>
    private void Add(AudioBank bank) => _audio.AddBank("Test", bank).Wait();

    /// <summary>Plays for some seconds, and returns the mean loudness of the last tenth of a second.</summary>
    private (float Left, float Right) Mix(float seconds)
    {
        // Holds 441 pairs of left and right samples, for the hundredth of a second that each round
        // runs: even places are left, odd ones right.
        var block = new float[882];
        // The small margin keeps rounding errors in the summed time from adding a round.
        for (var time = 0f; time < seconds - 0.001f; time += 0.01f)
        {
            Runtime.Frame(0.01);
            _audio.Mixer.Mix(block);
        }

        // A frame without any time passing, so that the runtime can take note of the last block
        // before a test counts voices.
        Runtime.Frame(0);
        return (block.Where((_, i) => i % 2 == 0).Average(MathF.Abs), block.Where((_, i) => i % 2 == 1).Average(MathF.Abs));
    }
}
