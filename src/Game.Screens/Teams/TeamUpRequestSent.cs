using Game.Platform.Reporting;

namespace Game.Screens.Teams;

/// <summary>The player has sent a request to play together, or has joined a team by its code.</summary>
/// <param name="TeamId">Null if the player has no team.</param>
/// <param name="IsSuggested">Whether the receiver is a stranger, neither friend nor clan mate.</param>
[AnalyticsEvent("TeamUpRequestSent")]
internal sealed record TeamUpRequestSent(
    string RequestType, int League, int PlayerTrophies, string? TeamId, bool IsFriend = false, bool IsClanMember = false, bool IsSuggested = false, string InviteeId = "", int InviteeTrophies = 0);
