/*
 * Follows a PooledParticleSystem, the player of an effect, through its whole use: it takes a
 * system from a pool, wears it as a child while the effect lasts and gives it back. The
 * constructor registers a pool of plain systems, which CreatePool's pools draw on. Make builds a
 * player and MakeTemplate the look it plays. Frames advances the game at 60 frames a second, so
 * durations are checked by counting frames.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Platform.Collections;
using Game.Platform.Pools;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class PooledParticleSystemTests : RuntimeTest
{
    /// <summary>
    /// Shared source of undressed systems. xUnit constructs the class anew for each test, so no
    /// test sees systems used by another.
    /// </summary>
    private readonly ComponentPool<ParticleSystem> _plain;

    public PooledParticleSystemTests()
    {
        var plain = SceneObject.CreateTemplate("Plain");
        // Switched off before the components are added, so the template itself does not start to
        // play.
        plain.SetActive(false);
        plain.AddComponent<ParticleSystemRenderer>();
        _plain = new ComponentPool<ParticleSystem>(plain.AddComponent<ParticleSystem>());
        ParticleSystemFactory.RegisterPool<string, ParticleSystem>("ParticleSystem", _plain);
    }

    /// <summary>
    /// Seconds are counted from the last call, not from the first Play. A fade of 0.2 is still held
    /// for 1 second, while a fade of 3 is held for 3. Infinity means that the effect never ends by
    /// itself.
    /// </summary>
    [Theory]
    [InlineData(false, "play", 2)]
    [InlineData(false, "play for 0.5", 0.5f)]
    [InlineData(false, "emit", 2)]
    [InlineData(false, "fade out 0.2", 1)]
    [InlineData(false, "fade out 3", 3)]
    [InlineData(true, "stop", 1)]
    [InlineData(true, "play", float.PositiveInfinity)]
    public void AnEffectIsHeldAsLongAsItLasts(bool loop, string what, float seconds)
    {
        var effect = Make(MakeTemplate(loop, duration: 2));
        effect.Play();
        // Lets 0.2 seconds pass, so a second Play that did not restart the clock would end 12
        // frames early and miss the tolerance.
        Frames(12);
        switch (what)
        {
            case "play":
                effect.Play();
                break;
            case "play for 0.5":
                effect.Play(0.5f);
                break;
            case "emit":
                effect.Emit(3);
                break;
            case "stop":
                effect.Stop();
                // Stop takes the system away from the player at once, although the player stays
                // busy for another second.
                Assert.False(effect.GetComponentInChildren<ParticleSystem>().Exists());
                break;
            default:
                // The last word of the case is the fade time.
                effect.Stop(StopBehavior.StopEmitting, float.Parse(what.Split(' ')[^1]));
                break;
        }

        // Five seconds of frames with time standing still must not count. They exceed the longest
        // finite case of 3 seconds, so a clock that ignored the scale would have run out here.
        Runtime.Time.Scale = 0;
        Frames(300);
        Runtime.Time.Scale = 1;
        var frames = 0;
        // The limit of 600 frames ends the loop for an effect that never finishes, and is the
        // result expected for infinity.
        for (; effect.IsBusy && frames < 600; frames++)
            Frames(1);

        Assert.Equal(float.IsInfinity(seconds) ? 600 : seconds * 60, frames, 1f);
    }

    /// <summary>Shots of a machine gun hit faster than their splinters disappear, and the pellets of a shotgun at nearly the same time.</summary>
    [Theory]
    [InlineData(false, 6, 2)]
    [InlineData(false, 3, 1)]
    [InlineData(true, 6, 1)]
    public void AnEffectThatEndsByItselfBeginsAnewEachTimeAndALoopGoesOn(bool loop, int frames, int bursts)
    {
        var template = MakeTemplate(loop);
        // With no steady rate, the number of particles tells how many bursts were fired: 5 for
        // each start.
        template.Emission.RateOverTime = 0;
        template.Emission.Bursts.Add(new Burst(0, 5));
        var effect = Make(template);
        for (var times = 0; times < 2; times++)
        {
            effect.Play();
            Frames(frames);
        }

        // Six frames between calls give a second burst and 10 particles, as the first 5 are still
        // alive. After three frames the repeated Play adds nothing, and a running loop is not
        // restarted at all.
        Assert.Equal(5 * bursts, effect.GetComponentInChildren<ParticleSystem>()!.ParticleCount);
    }

    [Fact]
    public void APlayingEffectIsTakenAgainUnlessItLooksDifferent()
    {
        var effect = Make(MakeTemplate());
        effect.Play();
        var first = effect.GetComponentInChildren<ParticleSystem>()!;
        // The same look keeps its system, and the new scale is applied to it.
        effect.Play(new Vector3(2));
        Assert.Same(first, effect.GetComponentInChildren<ParticleSystem>());
        Assert.Equal(new Vector3(2), first.Transform.LocalScale);

        effect.Detach();
        first.Transform.Position = new Vector3(5, 3, 1);
        effect.Play();
        // Attaching again puts the system back over the player at the origin in x and z, but keeps
        // the height of 3 that it had in the world.
        Assert.Equal(new Vector3(0, 3, 0), first.Transform.LocalPosition);

        // An effect that still refers to its old particle system must not get it again after another effect has taken it from the pool.
        _plain.Allocate(1);
        var others = _plain.Get();
        effect.Play(static block => block.SetFloat("_Erode", 0.5f));
        // Reading the block back from the renderer shows that the callback's value arrived there.
        var block = new MaterialPropertyBlock();
        effect.GetComponentInChildren<ParticleSystemRenderer>()!.GetPropertyBlock(block);
        Assert.Equal(0.5f, block.GetFloat("_Erode"));
        Assert.NotSame(others, effect.GetComponentInChildren<ParticleSystem>());
        Assert.Single(effect.GetComponentsInChildren<ParticleSystem>());
    }

    [Fact]
    public void AnotherEffectTakesThePlaceOfOneThatStillPlays()
    {
        var (splash, splinters) = (MakeTemplate(), MakeTemplate());
        splinters.SceneObject.Name = "Splinters";
        var effect = Make(splash);
        effect.Play();
        effect.Template = splinters;
        effect.Play();

        // A dressed system bears the name of its template, so the name tells which look is worn.
        // Single proves that the first one is gone.
        Assert.Equal("Splinters", Assert.Single(effect.GetComponentsInChildren<ParticleSystem>()).Name);
        Assert.True(effect.IsPlaying);
        effect.DestroyInstance();
        Assert.Empty(effect.GetComponentsInChildren<ParticleSystem>(includeInactive: true));
    }

    [Fact]
    public void ADisabledPlayerGivesItsEffectBackWithTheFrame()
    {
        var effect = Make(MakeTemplate(loop: true));
        effect.Play();
        effect.SceneObject.SetActive(false);
        // Switching the player off does not release the effect immediately. The release comes with
        // the next frame, even though the player is active again by then.
        Assert.True(effect.IsBusy);
        effect.SceneObject.SetActive(true);
        Frames(1);
        Assert.False(effect.IsBusy);
        Assert.Equal(0, effect.Transform.ChildCount);
    }

    [Fact]
    public void APlayerOutOfAPoolPlaysInTheFrameInWhichItWentThere()
    {
        var effect = Make(MakeTemplate(loop: true));
        effect.Play();
        // Playing again within the same frame must cancel the pending release. Two rounds make
        // sure that an older release does not strike the newer use.
        for (var i = 0; i < 2; i++)
        {
            effect.SceneObject.SetActive(false);
            effect.SceneObject.SetActive(true);
            effect.Play();
        }

        Frames(3);
        Assert.True(effect.IsPlaying);
        Assert.Equal(1, effect.Transform.ChildCount);
        // After the cancelled releases, switching off must still release the effect.
        effect.SceneObject.SetActive(false);
        Frames(1);
        Assert.False(effect.IsBusy);
    }

    [Fact]
    public void WhatIsDestroyedWithItsParentIsMissedByNobody()
    {
        var template = MakeTemplate(loop: true);
        var (lost, detached) = (Make(template), Make(template));
        lost.Play();
        detached.Play();
        // A detached system is no longer a child, so it survives its player; the one still
        // attached is destroyed along with its parent.
        detached.Detach();
        lost.SceneObject.Destroy();
        detached.SceneObject.Destroy();
        Frames(3);

        // Three more uses must work although one system vanished without being returned.
        var next = Make(template);
        for (var i = 0; i < 3; i++)
        {
            next.Play();
            Frames(2);
            Assert.True(next.IsPlaying);
            next.DestroyInstance();
        }

        // The detached particle system outlived its effect and must return to the pool.
        Assert.Single(Runtime.Scenes.FindAll<ParticleSystem>(includeInactive: true));
        Assert.Empty(Logged);
    }

    [Fact]
    public void AnEffectFromElsewhereIsRefused()
    {
        var pool = PooledParticleSystem.CreatePool(MakeTemplate());
        // This system was not handed out by the pool, so adding it ends in its destruction and one
        // logged message.
        var foreign = new SceneObject("Foreign").AddComponent<ParticleSystem>();
        var (first, second) = (pool.Get(), pool.Get());
        pool.Add(foreign);
        Frames(1);
        Assert.False(foreign.Exists());
        Assert.Equal("Foreign was added to the wrong pool. Destroying it.", Assert.Single(Logged).Text);

        pool.Add(first);
        // Returning one system switches it off and leaves the other in use untouched.
        Assert.Equal((false, true), (first.SceneObject.ActiveSelf, second.SceneObject.ActiveSelf));
    }

    [Fact]
    public void AFailureIsReportedAndThePlayerGoesOn()
    {
        var effect = new SceneObject("Empty").AddComponent<PooledParticleSystem>();
        // Without a template Play cannot succeed. It logs once instead of throwing, and the player
        // must not remain busy.
        effect.Play();
        Assert.Single(Logged);
        Assert.False(effect.IsBusy);
    }

    [Fact]
    public void EffectsOfManyColorsKeepThemWhenTheyComeBack()
    {
        var template = MakeTemplate(loop: true);
        // Each particle picks red or blue at random, so its color cannot be worked out again from
        // the template alone.
        template.Main.StartColor = MinMaxGradient.Parse("random steps 0:#f00 0.5:#00f", null);
        var effect = Make(template);
        effect.Play();
        Frames(30);
        effect.UpdateOpacity(0.5f);
        // Going down to half and back to full must restore each particle's own color exactly, with
        // an alpha of 255 and no mixed tones.
        effect.UpdateOpacity(1);
        Frames(30);

        var live = new Particle[100];
        var count = effect.GetComponentInChildren<ParticleSystem>()!.GetParticles(live);
        // Sorted by red, blue comes first.
        Assert.Equal([new Color32(0, 0, 255, 255), new Color32(255, 0, 0, 255)], live[..count].Select(static particle => particle.StartColor).Distinct().OrderBy(static color => color.R));
    }

    /// <summary>The effects of all animals in sight are told their opacity in each frame.</summary>
    [Fact]
    public void AnEffectThatNobodyHidesCostsNoMemory()
    {
        var effect = Make(MakeTemplate(loop: true));
        effect.Play();
        Frames(30);
        // Just the one call lies between the two readings, and the counter belongs to this thread,
        // so a single allocation in UpdateOpacity fails the test.
        var before = GC.GetAllocatedBytesForCurrentThread();
        effect.UpdateOpacity(1);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void FadingReachesLiveParticlesAndEndsWithTheUse()
    {
        var template = MakeTemplate(loop: true);
        template.Main.StartColor = new Color(1, 0.5f, 0, 0.8f);
        template.ColorOverLifetime.Enabled = true;
        template.ColorOverLifetime.Color = Gradient.Parse("0:#fff 1:#fff | 0:1 1:0.5");
        var effect = Make(template);
        effect.Play();
        Frames(30);
        // Opacity replaces the previous value and is not multiplied onto it: 0.8 × 0.5 gives the
        // 0.4 expected below, where stacking would give 0.8 × 0.1 × 0.5 = 0.04.
        effect.UpdateOpacity(0.1f);
        effect.UpdateOpacity(0.5f);

        var system = effect.GetComponentInChildren<ParticleSystem>()!;
        var live = new Particle[100];
        Assert.InRange(system.GetParticles(live), 1, 100);
        Assert.Equal((Color32)new Color(1, 0.5f, 0, 0.4f), live[0].StartColor);
        // The keys 1 and 0.5 of the gradient are halved as well.
        Assert.Equal([0.5f, 0.25f], system.ColorOverLifetime.Color.Gradient!.Alphas.ToArray().Select(static key => key.Alpha));

        effect.DestroyInstance();
        effect.Play();
        // The next use starts unfaded, and the template's own gradient was not touched by the
        // fade.
        Assert.Equal(0.8f, effect.GetComponentInChildren<ParticleSystem>()!.Main.StartColor.Color.A);
        Assert.Equal(0.5f, template.ColorOverLifetime.Color.Gradient!.Alphas[1].Alpha);
    }

    private static PooledParticleSystem Make(ParticleSystem template)
    {
        var made = new SceneObject("Player").AddComponent<PooledParticleSystem>();
        made.Template = template;
        return made;
    }

    /// <summary>
    /// A looping template emits 20 particles a second. One that does not loop emits none, so its
    /// playback time is just its duration, which the expected seconds rely on.
    /// </summary>
    private static ParticleSystem MakeTemplate(bool loop = false, float duration = 1)
    {
        var made = SceneObject.CreateTemplate("Effect");
        made.AddComponent<ParticleSystemRenderer>();
        var system = made.AddComponent<ParticleSystem>();
        (system.Main.Loop, system.Main.Duration) = (loop, duration);
        (system.Emission.RateOverTime, system.Emission.RateOverDistance) = (loop ? 20 : 0, 0);
        return system;
    }
}
