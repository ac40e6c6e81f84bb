using Engine.Ui;

namespace Game.Screens.Tutorials;

/// <summary>Shows how to hold a device so that both thumbs reach their controls.</summary>
public sealed partial class HoldDeviceLikeThisView : UiBehaviour
{
    /// <summary>The explanation in the player's language.</summary>
    [Bind] public partial string Text { get; set; } = "";

    public CanvasGroup CanvasGroup => GetComponent<CanvasGroup>()!;
}
