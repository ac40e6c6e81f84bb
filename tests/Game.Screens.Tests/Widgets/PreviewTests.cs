/*
 * Checks the portrait cameras that film animals for 3D previews: one test measures how high a
 * dancing head gets in the picture, the other whether previews take separate places in the world.
 * Both make a Character3dView, give it a loaded CharacterObject and then search the running scenes
 * for cameras marked as portrait. Nothing is drawn or compared as an image, since projected points
 * and camera positions are enough.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class PreviewTests : ScreenTest
{
    /// <summary>The length of the dance animation in frames, after which it repeats.</summary>
    private const int FramesOfDance = 160;

    [Theory]
    [InlineData("Giraffe")]
    [InlineData("Flamingo")]
    [InlineData("Lion")]
    public void Animals_that_leap_for_joy_keep_their_heads_in_the_picture(string animal)
    {
        var view = Make<Character3dView>();
        view.Pose = PreviewPose.Win;
        view.Character = Runtime.Get<AssetDatabase>().Load<CharacterObject>($"{animal}Character");
        var camera = Runtime.Scenes.FindAll<Camera>().Single(static camera => camera.IsPortrait);
        var renderer = Runtime.Scenes.FindFirst<CharacterRenderer>()!;
        var hat = renderer.GetComponentsInChildren<Transform>(includeInactive: true).First(static bone => bone.SceneObject.Name == AnimalSkeleton.HatSocket);
        // The height of the mesh's top above the hat socket. The bounds are relative to the model,
        // so the renderer's own height is taken out of the socket's world position. It is measured
        // once, before the dance moves the bone, and added to the socket in each frame.
        var ears = view.Character!.Skin!.Model!.Mesh.Bounds.Max.Y - hat.Position.Y + renderer.Transform.Position.Y;
        var highest = 0f;
        for (var frame = 0; frame < FramesOfDance; frame++)
        {
            Frames(1);
            highest = MathF.Max(highest, camera.WorldToScreenPoint(hat.Position + ears * Vector3.UnitY).Y);
        }

        Assert.InRange(highest, camera.TargetTexture!.Height * 0.5f, camera.TargetTexture.Height);
    }

    /// <summary>When the game restarts, its services end before its screens.</summary>
    [Fact]
    public void A_preview_that_outlives_its_services_frees_no_place_of_another()
    {
        var old = Show();
        // The first view now outlives the service it got its place from. Destroying it after a
        // second view has its place must not release that place, or the third view would stand on
        // the second one and two cameras would share a position.
        Runtime.Remove(static service => service.GetType().Assembly == typeof(Character3dView).Assembly);
        Show();
        old.SceneObject.DestroyNow();
        Show();
        var places = Runtime.Scenes.FindAll<Camera>().Where(static camera => camera.IsPortrait).Select(static camera => camera.Transform.Position).ToList();
        Assert.Equal(2, places.Distinct().Count());

        Character3dView Show()
        {
            var view = Make<Character3dView>();
            view.Character = Runtime.Get<AssetDatabase>().Load<CharacterObject>("LionCharacter");
            return view;
        }
    }
}
