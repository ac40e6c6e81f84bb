/*
 * Checks the components that let an animation clip trigger something by number: callbacks,
 * particle systems, and the particles of a chest's tier. The clips are left out, and the tests
 * call the receiving methods directly with the number a clip would pass. The last test covers a
 * helper that plays a chosen animator state when the space bar is pressed.
 */
using Engine.Animation;
using Engine.Input;
using Engine.Particles;
using Game.Match.Effects;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class AnimationEventTests : RuntimeTest
{
    [Fact]
    public void A_clip_raises_the_event_of_its_number()
    {
        List<string> calls = [];
        var events = new SceneObject("Chest").AddComponent<AnimationEventCallBacks>();
        events.AddEventWithListener(() => calls.Add("open"));
        events.AddEventWithListener(() => calls.Add("shine"));
        // This joins the second event instead of adding a third, so number 1 calls both listeners
        // in the order they were added.
        events.AddListenerAt(1, () => calls.Add("sound"));
        events.InvokeEvent(1);
        // Two events exist, numbered 0 and 1. The numbers on either side are ignored without an
        // exception.
        events.InvokeEvent(-1);
        events.InvokeEvent(2);
        Assert.Equal(["shine", "sound"], calls);
    }

    [Fact]
    public void A_clip_plays_and_stops_particles()
    {
        var chest = new SceneObject("Chest");
        ParticleSystem[] systems = [CreateSystem(), CreateSystem()];
        var player = chest.AddComponent<AnimationEventParticlePlayer>();
        player.Particles.AddRange(systems);
        player.PlayParticle(1);
        Assert.Equal([false, true], systems.Select(static system => system.IsEmitting));

        player.StopParticle(1);
        Assert.DoesNotContain(systems, static system => system.IsEmitting);
    }

    [Fact]
    public void A_chest_plays_the_particles_of_its_tier()
    {
        var (wood, gold) = (CreateSystem(), CreateSystem());
        var player = new SceneObject("Chest").AddComponent<ChestCeremonialAnimParticlePlayer>();
        player.Tiers.Add(new ChestCeremonialAnimParticlePlayer.TierParticles { Particles = [wood] });
        player.Tiers.Add(new ChestCeremonialAnimParticlePlayer.TierParticles { Particles = [gold] });
        // Tiers count from 0, so 1 selects gold, and the argument below is the position within
        // that tier.
        player.Tier = 1;
        player.PlayParticleT(0);
        Assert.Equal((false, true), (wood.IsEmitting, gold.IsEmitting));
        Assert.Empty(Logged);

        // Two different misses follow: tier 1 has no second system, and there is no third tier.
        // Both log the same text and leave the gold particles running.
        player.PlayParticleT(1);
        player.Tier = 2;
        player.StopParticleT(0);
        Assert.True(gold.IsEmitting);
        Assert.Equal(Enumerable.Repeat("[ChestCeremonialAnimParticlePlayer] Index not in array", 2), Logged.Select(static entry => entry.Text));
    }

    [Fact]
    public void The_space_bar_plays_the_state_under_test()
    {
        var template = SceneObject.CreateTemplate("Model");
        template.AddComponent<Animator>().Controller = new AnimatorController
        {
            Layers = [new AnimatorLayer("Base") { States = [new AnimatorState("Base", "Idle"), new AnimatorState("Base", "Jump")] }],
        };
        // The state is set on the template before it is instantiated, so the copy starts out with
        // it.
        ContentTypes.Of(typeof(AnimationTest))!.FindField("state")!.Set(template.AddComponent<AnimationTest>(), "Jump");
        var animator = template.Instantiate().GetComponent<Animator>()!;
        Frames(2);
        // Without the key the animator stays in its first state, which shows that the later change
        // is due to the space bar.
        Assert.True(animator.GetCurrentState(0).IsName("Idle"));
        Runtime.Get<InputState>().SetKey(Key.Space, isDown: true);
        Frames(2);
        Assert.True(animator.GetCurrentState(0).IsName("Jump"));
    }

    private static ParticleSystem CreateSystem()
    {
        var system = new SceneObject("Sparks").AddComponent<ParticleSystem>();
        // The system is stopped at once, so emission seen later must come from the player under
        // test.
        system.Stop();
        return system;
    }
}
