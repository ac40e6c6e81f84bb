/*
 * Checks where a display that belongs to a place in the world appears on the screen, and how it
 * gives way to things that cover it. OpenDisplay builds the camera, the HUD and the bar that
 * carries the Display. The tests then pass a world position to SetWorldToScreenPosition and
 * compare the bar's place, canvas and opacity. Covers reach the display through the runtime's
 * shared PictureCover, in parts of the screen from 0 to 1.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.WorldHud;
using Game.Platform.Collections;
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
        var (camera, hud, display) = OpenDisplay();
        var bar = display.Transform;
        // Until it is given a position, the display waits far outside the picture.
        Assert.True(bar.Position.X > 10_000);

        // The player may resize the window during a match.
        Frames(2);
        screen.Resize(width, height);
        Frames(2);
        var place = new Vector3(2, 1, 0);
        display.SetWorldToScreenPosition(place);
        // Local points of the HUD count from its middle, but screen points from a corner. Half the
        // HUD's size is added so that both can be compared, and dividing by the screen scale below
        // turns pixels into HUD units.
        var shown = hud.InverseTransformPoint(bar.Position) + new Vector3(hud.Size / 2, 0);
        var expected = camera.WorldToScreenPoint(place) / ScreenScale.Of(screen);
        Assert.Equal(expected.X, shown.X, 0.5f);
        Assert.Equal(expected.Y, shown.Y, 0.5f);
        display.SetVisible(false);
        Assert.False(bar.GetComponent<Canvas>()!.Enabled);
    }

    [Fact]
    public void A_display_that_something_covers_moves_below_its_place_until_there_is_room_above()
    {
        var cover = Runtime.Get<PictureCover>();
        var (_, _, display) = OpenDisplay();
        Show();
        var above = display.Transform.Position.Y;
        var place = Camera.Main!.WorldToViewportPoint(Vector3.Zero).AsVector2();

        // This strip spans the full width and begins at the height of the place, so it covers the
        // room above and leaves the room below free.
        cover.Set([new Rect(0, place.Y, 1, 0.1f)]);
        Show();
        Assert.True(display.Transform.Position.Y < above);
        Assert.Equal(1, display.GetComponent<CanvasGroup>()!.Alpha);

        // Without this tolerance, the display of a player at the edge of a cover would blink.
        cover.Set([new Rect(0, place.Y + 50 / ScreenScale.SizeOf(Runtime.Get<Screen>()).Y, 1, 0.1f)]);
        Show();
        Assert.True(display.Transform.Position.Y < above);

        // With the whole screen covered there is no room on either side, so the display fades out
        // completely.
        cover.Set([new Rect(0, 0, 1, 1)]);
        Show();
        Assert.Equal(0, display.GetComponent<CanvasGroup>()!.Alpha);

        cover.Set([]);
        Show();
        // The height is compared without a tolerance: the display has to arrive exactly where it
        // began, not just close to it.
        Assert.Equal((above, 1f), (display.Transform.Position.Y, display.GetComponent<CanvasGroup>()!.Alpha));

        // The position is set again after each frame, as the display needs several updates to move
        // or fade to its new state.
        void Show()
        {
            for (var frame = 0; frame < 60; frame++)
            {
                Frames(1);
                display.SetWorldToScreenPosition(Vector3.Zero);
            }
        }
    }

    private static (Camera Camera, RectTransform Hud, Display Display) OpenDisplay()
    {
        // The tags have to be set, since the camera is looked up as Camera.Main and the HUD
        // carries the tag that GameplayWorldHUD names. Display is added last, when the HUD and the
        // bar's Canvas and CanvasGroup exist.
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
        return (camera, hud, bar.AddComponent<Display>());
    }
}
