/*
 * Creates one balloon for each anchor type except RightTop when the sheet starts, and points them
 * all at the same target.
 */
using Engine.Ui;
using Game.Screens.Widgets;

namespace Thicket.Views;

/// <summary>Opens a balloon on every side of a button.</summary>
internal sealed partial class TooltipSheet : UiBehaviour
{
    [Dependency] private partial AssetDatabase Assets { get; }

    [Part] private RectTransform _target = null!;

    protected override void Start()
    {
        foreach (var anchor in Enum.GetValues<AnchorType>().Where(static anchor => anchor != AnchorType.RightTop))
        {
            var tooltip = Assets.Load<TooltipView>()!.SceneObject.Instantiate(SceneObject).GetComponent<TooltipView>()!;
            // Only the top balloon gets a title above its text and, further down, an arrow at 0.2
            // instead of 0.5, so the sheet covers both variants.
            if (anchor == AnchorType.Top)
                tooltip.SetContent(Assets.Load<SimpleTooltipContent>()!, static content => (content.Title, content.Content) = ("丛林大乱斗 Thicket", Localize("error_connection_message")));
            else
                tooltip.SetContent(Assets.Load<Text>("TooltipContentMessage")!, static text => text.Key = "error_connection_message");

            tooltip.ArrowPosition = anchor == AnchorType.Top ? 0.2f : 0.5f;
            // Closing by itself is turned off, so that the balloons stay open together.
            tooltip.Show(_target, anchor, autoClose: false);
        }
    }
}
