using Engine.Ui;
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
}
