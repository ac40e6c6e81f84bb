using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Platform.Ui;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class WorldDisplayTests : RuntimeTest
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1600, 1200)]
    [InlineData(3440, 1440)]
    public void A_display_stands_over_its_place_in_windows_of_every_shape(int width, int height)
    {
        var screen = Runtime.Get<Screen>();
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        var hud = RectTransform.Create("HUD");
        hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
        hud.AddComponent<Canvas>();
        hud.AddComponent<ViewScreenAdapter>();
        hud.AddComponent<GameplayWorldHUD>();

        var bar = RectTransform.Create("Bar");
        bar.AddComponent<Canvas>();
        bar.AddComponent<CanvasGroup>();
        var display = bar.AddComponent<Display>();
        Assert.True(bar.Position.X > 10_000);

        // The player changes the window's size while he plays.
        Frames(2);
        screen.Resize(width, height);
        Frames(2);
        var place = new Vector3(2, 1, 0);
        display.SetWorldToScreenPosition(place);
        var shown = hud.InverseTransformPoint(bar.Position) + new Vector3(hud.Size / 2, 0);
        var expected = camera.WorldToScreenPoint(place) / ScreenScale.Of(screen);
        Assert.Equal(expected.X, shown.X, 0.5f);
        Assert.Equal(expected.Y, shown.Y, 0.5f);
        display.SetVisible(false);
        Assert.False(bar.GetComponent<Canvas>()!.Enabled);
    }
}
