using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>A text with an optional icon before it, as wide as both: <c>&lt;Combobox icon="coin" text="{Price}"/&gt;</c>.</summary>
public sealed partial class Combobox : UiBehaviour
{
    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial string Text { get; set; } = "";

    public void Setup(string text, Sprite? icon) => (Text, Icon) = (text, icon);
}
