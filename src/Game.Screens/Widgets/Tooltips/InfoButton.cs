using Engine.Ui;
using Game.Platform.Texts;

namespace Game.Screens.Widgets;

/// <summary>A small "i" button that explains the element beside it in a tooltip.</summary>
public sealed partial class InfoButton : Button
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private TooltipView? _tooltip;

    /// <summary>Key of the explanation.</summary>
    [Bind, TextKey] public partial string Key { get; set; } = "";

    [Field] public partial AnchorType AnchorType { get; set; } = AnchorType.Top;

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (Key.Length == 0 || !IsInteractable)
            return;

        if (!_tooltip.Exists())
            _tooltip = Assets.Load<TooltipView>()!.SceneObject.Instantiate(Transform.Root.SceneObject).GetComponent<TooltipView>()!;

        _tooltip.SetContent(Assets.Load<Text>("TooltipContentMessage")!, text => text.Key = Key);
        _tooltip.Show(RectTransform, AnchorType);
    }
}
