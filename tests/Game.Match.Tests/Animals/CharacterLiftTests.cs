/*
 * Lets animals rise in a special and checks that the model comes down and that the name label
 * keeps its distance to it. Each case goes through the special twice with the same animal, ended
 * by the special's own end the first time and by death the second, so heights left over from the
 * first round would show in the second.
 */
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

/// <summary>Animals whose specials lift them off the ground.</summary>
public sealed class CharacterLiftTests : RuntimeTest
{
    [Theory]
    [InlineData("Capybara", "BombDive", "BombDive", 2)]
    [InlineData("Koala", "Pole", "PoleDown", 2.6f)]
    [InlineData("Koala", "Pole", "BrokenPole", 2.6f)]
    [InlineData("Lemur", "Leap", "LemurSpecial", 1.5f)]
    [InlineData("Panther", "Jump", "", 1.2f)]
    [InlineData("Ladybug", "LadyBugFlightMode", "", 1.1f)]
    public void Names_stay_above_their_heads_and_all_come_down_again(string name, string special, string end, float height)
    {
        var animal = Create(name);
        var label = animal.PlayerUITransform.LocalPosition.Y;
        // The properties are shared by all cases; Height 2.6 is what the Koala's pole reaches,
        // while the other animals are checked against lower heights.
        var properties = new SpecialProperties(special, Duration: 1, Range: 1, Height: 2.6f, TravelTime: 0.9f, TargetNetId: 7);
        for (var i = 0; i < 2; i++)
        {
            animal.ShowSpecialAnim(properties);
            Frames(30);
            Assert.True(animal.CharacterModel.LocalPosition.Y >= height - 0.01f, $"{animal.CharacterModel.LocalPosition}");
            // The label has to rise by just as much as the model.
            Assert.Equal(label + animal.CharacterModel.LocalPosition.Y, animal.PlayerUITransform.LocalPosition.Y, 0.001f);
            // Without a name for the end, LadyBugGroundMode is shown as a further special instead
            // of calling EndSpecialAnim.
            if (i == 0 && end.Length > 0)
                animal.EndSpecialAnim(properties with { Name = end });
            else if (i == 0)
                animal.ShowSpecialAnim(properties with { Name = "LadyBugGroundMode" });
            else
                animal.OnDeath();

            // After death the animal has only 20 frames to come down, against 90 after a regular
            // end.
            Frames(i == 0 ? 90 : 20);
            Assert.Equal(0, animal.CharacterModel.LocalPosition.Y, 0.001f);
            Assert.Equal(label, animal.PlayerUITransform.LocalPosition.Y, 0.001f);
        }
    }

    private CharacterRenderer Create(string name)
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var assets = Runtime.Get<AssetDatabase>();
        var animal = CharacterRenderer.Create(assets.Load<Model>(name)!, assets.Load<SceneObject>($"{name}Renderer"), new SceneObject("Player"));
        animal.Setup(character: null, view: null, withSound: false, firstSoundDisabled: false);
        return animal;
    }
}
