using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>A small "i" button that explains the element beside it in a tooltip.</summary>
public sealed partial class InfoButton : Button
{
    /// <summary>Key of the explanation.</summary>
    [Bind, TextKey] public partial string Key { get; set; } = "";

    [Field] public partial AnchorType AnchorType { get; set; } = AnchorType.Top;

    protected override void Act()
    {
        base.Act();
        if (Key.Length > 0)
            TooltipView.Explain<Text>(RectTransform, text => text.Key = Key, AnchorType, template: "TooltipContentMessage");
    }
}
