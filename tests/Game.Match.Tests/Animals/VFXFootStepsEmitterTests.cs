/*
 * Checks the foot prints, furrows and step events that animal renderers produce, without a match
 * around them. Make builds a renderer from an animal's model and template. Some tests then raise
 * animation events by hand and look at the particle systems, while Run lets the animator raise
 * them and collects their names. Prints need ShowFootSteps(true) first, and both CountPrints and
 * Find look effects up by the start of their names.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Particles;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class VFXFootStepsEmitterTests : RuntimeTest
{
    /// <summary>
    /// The renderer's assembly is registered before any test body loads a template that uses its
    /// components.
    /// </summary>
    public VFXFootStepsEmitterTests() => ContentTypes.Include(typeof(CharacterRenderer).Assembly);

    [Theory]
    [InlineData("Fox", "StepLeft", 1)]
    [InlineData("Fox", "Sniff", 0)]
    [InlineData("Kangaroo", "StepRight", 2)]
    [InlineData("Snake", "StepRight", 0)]
    public void Each_foot_that_lands_leaves_a_print(string animal, string called, int prints)
    {
        var renderer = Make(animal);
        // The first event comes before foot steps are switched on and must leave nothing. The same
        // event is repeated afterwards, so the switch alone makes the difference.
        renderer.AnimationEventController!.HandleAnimationEvent(called);
        Assert.Equal(0, CountPrints(renderer));

        renderer.Particles!.ShowFootSteps(true);
        renderer.AnimationEventController.HandleAnimationEvent(called);
        Assert.Equal(prints, CountPrints(renderer));
    }

    /// <summary>An animal that aims moves in any direction relative to its model. Its steps make the sounds and the prints.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.342f, 0.94f)]
    [InlineData(0.7071f, 0.7071f)]
    [InlineData(-0.7071f, 0.7071f)]
    [InlineData(0.7071f, -0.7071f)]
    [InlineData(-1, 0)]
    public void Feet_land_equally_often_in_every_direction(float sideways, float ahead)
    {
        // The directions have a length of about 1; (0.342, 0.94), for example, points 20 degrees
        // off straight ahead. In four seconds each foot lands about eight times, so a foot that
        // reported each landing twice would give about 16 and fail, as would one that stayed
        // silent.
        var steps = Run("Fox", new Vector2(sideways, ahead));
        Assert.InRange(steps.Count(static step => step == "StepLeft"), 7, 9);
        Assert.InRange(steps.Count(static step => step == "StepRight"), 7, 9);
    }

    [Fact]
    public void Every_animal_is_heard_when_it_runs()
    {
        // The enum names serve as asset names, so a new member needs a model and a renderer
        // template of its name. The animal is passed as the message, because a bare failure would
        // not tell which one was silent.
        foreach (var animal in Enum.GetNames<CharacterEnum>().Except([nameof(CharacterEnum.None), nameof(CharacterEnum.Random)]))
        {
            Assert.True(Run(animal, Vector2.UnitY).Count > 0, animal);
            Assert.True(Run(animal, Vector2.UnitX).Count > 0, animal);
        }
    }

    [Fact]
    public void Prints_point_along_the_way()
    {
        var renderer = Make("Fox");
        renderer.Particles!.ShowFootSteps(true);
        Step();
        renderer.Transform.Position += new Vector3(1, 0, 0);
        Step();

        var prints = new Particle[2];
        Assert.Equal(2, Find(renderer, "FootPrints")!.GetParticles(prints));
        // The renderer changes its position but is not turned, so the -90 degrees of the second
        // print come from the way between the two steps. The first step has no way behind it and
        // keeps 0.
        Assert.Equal([0, -90], prints.Select(static print => MathF.Round(print.Rotation)));
        Assert.Equal(1, prints[1].Position.X - prints[0].Position.X, 0.001f);

        void Step() => renderer.AnimationEventController!.HandleAnimationEvent("StepLeft");
    }

    [Fact]
    public void A_penguin_leaves_a_furrow_only_while_it_slides()
    {
        var penguin = Make("Penguin");
        penguin.Particles!.ShowFootSteps(true);
        // The furrow does not exist until the penguin first crawls. Afterwards it stays in place
        // and merely stops emitting, which is why the last check expects an object and not null.
        Assert.Null(Find(penguin, "Furrow"));

        penguin.Particles.UpdateFootSteps(BipedCrawlerState.Crawling);
        Assert.True(Find(penguin, "Furrow")!.IsEmitting);

        penguin.Particles.UpdateFootSteps(BipedCrawlerState.Walking);
        Assert.False(Find(penguin, "Furrow")!.IsEmitting);
    }

    [Fact]
    public void An_animal_leaves_no_prints_for_those_who_do_not_see_it()
    {
        var (panther, snake) = (Make("Panther"), Make("Snake"));
        foreach (var renderer in (CharacterRenderer[])[panther, snake])
        {
            renderer.Particles!.ShowFootSteps(true);
            // Opacity is set after foot steps are switched on, so it has to override a switch that
            // stays on.
            renderer.Particles.SetOpacity(0);
            renderer.AnimationEventController!.HandleAnimationEvent("StepLeft");
        }

        Assert.Equal(0, CountPrints(panther));
        Assert.False(Find(snake, "Furrow")!.IsEmitting);

        // The furrow must resume with the opacity alone, with no new call to ShowFootSteps.
        snake.Particles!.SetOpacity(1);
        Assert.True(Find(snake, "Furrow")!.IsEmitting);
    }

    /// <summary>Lets an animal run for four seconds, and returns its steps.</summary>
    private List<string> Run(string animal, Vector2 direction)
    {
        var (renderer, steps) = (Make(animal), new List<string>());
        renderer.AnimationEventController!.OnAnimationEvent += steps.Add;
        renderer.MovementAxis = direction;
        // The animator is advanced by hand, 240 times 1/60 of a second, so the result does not
        // depend on the runtime's frames. The listener is added before this loop, or the first
        // steps would be missed.
        for (var i = 0; i < 240; i++)
            renderer.GetComponentInChildren<Animator>()!.Evaluate(1 / 60f);

        return steps;
    }

    private static int CountPrints(CharacterRenderer renderer)
    {
        // An effect that was not created counts as zero prints, so animals without foot prints,
        // such as the snake, need no special case.
        var prints = Find(renderer, "FootPrints");
        return prints.Exists() ? prints.ParticleCount : 0;
    }

    /// <summary>
    /// Inactive objects are searched too, so a null means that the effect is absent and not just
    /// switched off.
    /// </summary>
    private static ParticleSystem? Find(CharacterRenderer renderer, string effect) =>
        renderer.GetComponentsInChildren<ParticleSystem>(includeInactive: true).FirstOrDefault(system => system.Name.StartsWith(effect, StringComparison.Ordinal));

    private CharacterRenderer Make(string animal)
    {
        var template = Runtime.Get<AssetDatabase>().Load<SceneObject>(animal + "Renderer");
        var renderer = CharacterRenderer.Create(Runtime.Get<AssetDatabase>().Load<Model>(animal)!, template, new SceneObject("Player"));
        renderer.Setup(character: null, view: null, withSound: false, firstSoundDisabled: false);
        return renderer;
    }
}
