using Engine.Tests.Assets;

namespace Engine.Tests.Sound;

public sealed partial class KeptSoundsTests : ContentFolderFixture
{
    /// <summary>A bank with a loop, a stereo song and a short click. The first two are long enough to be streamed from the disk.</summary>
    private const string Bank = """
        <AudioBank>
          <sounds>
            <SoundPatch name="River" loop="true"><layers><item pitch="0:441 3:880" hold="3"/></layers></SoundPatch>
            <Song name="Song" tempo="120" beats="5">
              <instruments><item name="flute"><layers><item wave="Sine" decay="0.5"/></layers></item></instruments>
              <tracks><item instrument="flute" pan="-0.5" notes="C4 E4 G4 C5"/></tracks>
            </Song>
            <SoundPatch name="Click"><layers><item decay="0.05"/></layers></SoundPatch>
          </sounds>
          <cues><item name="River" play="River"/><item name="Song" play="Song"/><item name="Click" play="Click"/></cues>
        </AudioBank>
        """;

    [Fact]
    public void SoundsFromTheDiskAreThoseThatWereCalculated()
    {
        Write("Bank.xml", Bank);
        var calculated = Play(static bank => new AudioBank { Sounds = bank.Sounds, Cues = bank.Cues });
        Assert.Contains(calculated, static sample => sample != 0);
        Assert.Equal(calculated, Play(static bank => bank));

        var kept = Assert.Single(Directory.GetFiles(Path.Combine(Runtime.Options.CacheFolder, "sounds"), "Bank-*"));
        var length = new FileInfo(kept).Length;
        Assert.Equal(calculated, Play(static bank => bank));

        File.WriteAllBytes(kept, File.ReadAllBytes(kept)[..^1000]);
        Assert.Equal(calculated, Play(static bank => bank));
        Assert.Equal(length, new FileInfo(kept).Length);
    }

    [Fact]
    public void WhoeverEditsABankHearsItsNewSounds()
    {
        Write("Bank.xml", Bank);
        var before = Play(static bank => bank);
        var edited = Play(bank =>
        {
            Write("Bank.xml", Bank.Replace("0:441", "0:660"));
            Assets.Reload(Assets.Main, "Bank.xml");
            return bank;
        });
        Assert.NotEqual(before, edited);
        Assert.Equal(Play(static bank => new AudioBank { Sounds = bank.Sounds, Cues = bank.Cues }), edited);
    }

    /// <summary>The home screen needs its music while other banks are still being prepared. Rendering it would take seconds.</summary>
    [Fact]
    public void WhatIsWantedBeforeItsBanksTurnComesFromTheDisk()
    {
        Write("Bank.xml", Bank);
        Play(static bank => bank);

        // Rendered sounds have positive and negative samples; the cached file gets only positive ones, to tell it apart.
        var kept = Assert.Single(Directory.GetFiles(Path.Combine(Runtime.Options.CacheFolder, "sounds"), "Bank-*"));
        var flat = File.ReadAllBytes(kept);
        var samples = sizeof(int);
        for (var sound = 0; sound < BitConverter.ToInt32(flat); sound++)
            samples += sizeof(int) * (1 + 2 * BitConverter.ToInt32(flat, samples));

        flat.AsSpan(samples).Fill(0x10);
        File.WriteAllBytes(kept, flat);

        using var gate = new ManualResetEventSlim();
        using var runtime = new Runtime(Runtime.Options with { Headless = false });
        using var scope = runtime.Enter();
        var audio = runtime.Get<AudioSystem>();
        audio.Mixer.HasDevice = true;
        audio.AddBank("Earlier", new AudioBank { Sounds = [new SlowSound(gate) { Name = "Slow" }] }).Forget();
        var loading = audio.LoadBankAsync("Bank");
        Patience.Until(() => loading.IsCompleted, () => runtime.Frame(0.01));

        Assert.NotEqual(0u, audio.Post("River"));
        var heard = new float[882];
        Patience.Until(() => heard.Any(static sample => sample != 0), () =>
        {
            runtime.Frame(0.01);
            audio.Mixer.Mix(heard);
        });

        gate.Set();
        Assert.DoesNotContain(heard, static sample => sample < 0);
    }

    /// <summary>Returns the samples that a new runtime plays, long enough for loops to repeat.</summary>
    private float[] Play(Func<AudioBank, AudioBank> choose)
    {
        using var runtime = new Runtime(Runtime.Options);
        using var scope = runtime.Enter();
        var audio = runtime.Get<AudioSystem>();
        audio.Mixer.HasDevice = true;
        audio.AddBank("Bank", choose(runtime.Get<AssetDatabase>().Load<AudioBank>("Bank")!)).Wait();
        foreach (var name in (string[])["River", "Song", "Click"])
            Assert.NotEqual(0u, audio.Post(name));

        var heard = new float[10 * AudioClip.Rate];
        for (var start = 0; start < heard.Length; start += 882)
        {
            runtime.Frame(0.01);
            audio.Mixer.Mix(heard.AsSpan(start, 882));
        }

        return heard;
    }

    /// <summary>A sound that renders until the test opens its gate.</summary>
    private sealed partial class SlowSound(ManualResetEventSlim gate) : SoundSource
    {
        public override AudioClip[] Render()
        {
            gate.Wait();
            return [new AudioClip(new short[1], channels: 1)];
        }
    }
}
