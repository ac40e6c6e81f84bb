using Game.Platform.Texts;

namespace Game.Screens.Friends;

/// <summary>The look and the texts of the balloon above a team member.</summary>
public sealed partial class FriendBalloonStatus : DataAsset
{
    [TextKey] public static string KeyReady => "team_balloon_ready";
    [TextKey] public static string KeyNotReady => "team_balloon_not_ready";
    [TextKey] public static string KeyInMatch => "online_status_battle";
    [TextKey] public static string KeyInvited => "team_balloon_invited";
    [TextKey] public static string KeyOffline => "offline";

    [Field] public Color InvitedColor { get; set; }

    /// <summary>The colour for members who are not ready yet.</summary>
    [Field] public Color DefaultColor { get; set; }

    [Field] public Color ReadyColor { get; set; }
    [Field] public Color InvitedTextColor { get; set; }
    [Field] public Color DefaultTextColor { get; set; }
    [Field] public Color ReadyTextColor { get; set; }
    [Field] public Color OfflineTextColor { get; set; }
}
