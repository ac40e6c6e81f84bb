using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class WorldDisplayTests : RuntimeTest
{
    [Fact]
    public void A_display_follows_its_place_over_the_screen()
    {
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        var hud = RectTransform.Create("HUD");
        hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
        hud.AddComponent<GameplayWorldHUD>();
        hud.SizeDelta = new Vector2(ScreenScale.DesignWidth, ScreenScale.DesignHeight);

        var bar = RectTransform.Create("Bar");
        bar.AddComponent<Canvas>();
        bar.AddComponent<CanvasGroup>();
        var display = bar.AddComponent<Display>();
        Assert.True(bar.Position.X > 10_000);

        Frames(2);
        Assert.Equal(hud, bar.Parent);
        display.SetWorldToScreenPosition(Vector3.Zero);
        var center = bar.LocalPosition;
        var screen = ScreenScale.SizeOf(Runtime.Get<Screen>());
        Assert.Equal((screen.X - ScreenScale.DesignWidth) / 2, center.X + (screen.X > ScreenScale.DesignWidth ? (screen.X - ScreenScale.DesignWidth) / 2 : 0), 1);
        Assert.Equal((screen.Y - ScreenScale.DesignHeight) / 2, center.Y, 1);

        display.SetWorldToScreenPosition(new Vector3(1, 2, 0));
        Assert.True(bar.LocalPosition.X > center.X && bar.LocalPosition.Y > center.Y);
        display.SetVisible(false);
        Assert.False(bar.GetComponent<Canvas>()!.Enabled);
    }
}
