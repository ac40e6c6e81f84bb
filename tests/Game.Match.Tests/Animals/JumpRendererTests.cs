/*
 * Checks the height at which an animal's model is drawn while it jumps, without a match around it.
 * The test moves the animal along the ground itself and lets frames pass, and the renderer raises
 * the model according to how far it has come. A jump is begun by ShowPassiveAnim followed by
 * EndPassiveAnim with the range and direction.
 */
using System.Numerics;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class JumpRendererTests : RuntimeTest
{
    [Theory]
    [InlineData(2, 3)]
    [InlineData(3.5f, 4)]
    [InlineData(8, 5)]
    public void Long_jumps_are_high_and_end_on_the_ground(float length, float peak)
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var zebra = CharacterRenderer.Create(Runtime.Get<AssetDatabase>().Load<Model>("Zebra")!, template: null, new SceneObject("Player"));
        var jump = zebra.AddComponent<JumpRenderer>();
        Frames(1);
        jump.ShowPassiveAnim(default);
        jump.EndPassiveAnim(new SpecialProperties("Jump", Range: length) { MoveDir = Vector2.UnitY });
        // Half the length is where the jump is highest. Peaks grow more slowly than lengths: 2
        // units give a height of 3, and 8 give 5.
        zebra.Transform.Position = new Vector3(0, 0, length / 2);
        Frames(1);
        Assert.Equal(peak, zebra.CharacterModel.Position.Y, 0.2f);

        // This second call, with default properties, ends the jump, and the model has 30 frames to
        // come down.
        jump.EndPassiveAnim(default);
        Frames(30);
        Assert.Equal(0, zebra.CharacterModel.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData("Rabbit")]
    [InlineData("Zebra")]
    public void Who_died_in_a_leap_comes_back_on_the_ground_and_leaps_again(string name)
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var assets = Runtime.Get<AssetDatabase>();
        var animal = CharacterRenderer.Create(assets.Load<Model>(name)!, assets.Load<SceneObject>($"{name}Renderer"), new SceneObject("Player"));
        Frames(1);
        var peak = Leap();
        animal.OnDeath();
        // Death comes at the top of the leap, so the reset must also clear the height the model
        // had then.
        animal.ResetState();
        Frames(1);
        Assert.Equal(0, animal.CharacterModel.Position.Y, 0.01f);

        // The first leap left the animal at z 2. Both leaps must start from the same place for
        // their peaks to be comparable.
        animal.Transform.Position = default;
        Assert.Equal(peak, Leap(), 0.01f);

        // Goes to the middle of a jump of 4 units and returns the model's height there. It stays
        // in the air, which the death that follows relies on.
        float Leap()
        {
            animal.ShowPassiveAnim(default);
            animal.EndPassiveAnim(new SpecialProperties("Jump", Range: 4) { MoveDir = Vector2.UnitY });
            animal.Transform.Position = new Vector3(0, 0, 2);
            Frames(1);
            Assert.True(animal.CharacterModel.Position.Y > 1);
            return animal.CharacterModel.Position.Y;
        }
    }
}
