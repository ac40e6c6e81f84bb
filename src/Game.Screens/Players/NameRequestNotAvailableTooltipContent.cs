using Engine.Ui;
using Game.Metagame.Players;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Players;

/// <summary>Shows in a tooltip how long the player has to wait for the next change of name. It closes when that time is over.</summary>
public sealed partial class NameRequestNotAvailableTooltipContent : UiBehaviour
{
    [Dependency] private static partial MetagamePlayerCache Player { get; }

    [Bind] public string TimeLeft => TimeTexts.PrettyStringFromSeconds(Math.Max(0, Player.GetRemainingTimeToChangeName()));

    protected override void LateUpdate()
    {
        if (Player.IsChangeNameAvailable && GetComponentInParent<TooltipView>() is { Showing: true } balloon)
            balloon.Hide();
    }
}
