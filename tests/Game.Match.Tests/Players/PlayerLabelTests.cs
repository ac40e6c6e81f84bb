using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Players;
using Game.Match.WorldHud;
using Game.Testing;

namespace Game.Match.Tests.Players;

public sealed class PlayerLabelTests : RuntimeTest
{
    [Theory]
    [InlineData("<size=999>X")]
    [InlineData("<color=#00000000>X</color>")]
    public void A_name_is_shown_as_it_is_written(string name)
    {
        ContentTypes.Include(typeof(PlayerUIRenderer).Assembly);
        var label = Runtime.Get<AssetDatabase>().Load<SceneObject>("PlayerUI")!.Instantiate();
        var (plain, shown) = (Measure(new string('X', name.Length)), Measure(name));
        Assert.Equal(plain.Height, shown.Height);
        Assert.InRange(shown.Width, plain.Width / 2, plain.Width * 2);

        (float Width, float Height) Measure(string value)
        {
            label.GetComponent<PlayerUIRenderer>()!.SetPlayerName(value);
            var text = label.GetComponentsInChildren<Text>().Single(text => text.Value == value);
            return (text.PreferredWidth, text.PreferredHeight);
        }
    }

    [Fact]
    public void Names_of_a_crowd_do_not_lie_over_each_other()
    {
        ContentTypes.Include(typeof(PlayerUIRenderer).Assembly);
        var camera = new SceneObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -20);
        var hud = RectTransform.Create("HUD");
        hud.SceneObject.Tag = GameplayWorldHUD.ObjectTag;
        hud.AddComponent<Canvas>();
        hud.AddComponent<GameplayWorldHUD>();
        var (far, near, own, apart) = (Add("Far", 0.7f, 0.3f), Add("Near", 0.4f, 0.1f), Add("Own", 0, 0, isOwn: true), Add("Apart", -6, 0));
        Frames(30);
        Assert.Equal((false, false, true, true), (IsRead(far), IsRead(near), IsRead(own), IsRead(apart)));

        // There is room for one of them now.
        Place(own, -3, -3);
        Frames(30);
        Assert.Equal((false, true, true, true), (IsRead(far), IsRead(near), IsRead(own), IsRead(apart)));

        PlayerUIRenderer Add(string name, float x, float y, bool isOwn = false)
        {
            var label = Runtime.Get<AssetDatabase>().Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!;
            label.SetPlayerName(name);
            label.SetPlayerColors(new PlayerSide(IsHolder: isOwn, IsSameTeam: isOwn, IsHolderChild: false, IsGuard: false, IsBot: !isOwn, IsMinion: false));
            Place(label, x, y);
            return label;
        }

        static void Place(PlayerUIRenderer label, float x, float y) => label.SetWorldToScreenPosition(new Vector3(x, y, 0));

        static bool IsRead(PlayerUIRenderer label) => label.GetComponentsInChildren<Text>().First(static text => text.Name == "name").Color.A > 0.9f;
    }
}
