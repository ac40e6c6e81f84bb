using Game.Platform.Reporting;

namespace Game.Screens.Teams;

/// <summary>The player has wanted to play with somebody, or has come to a team by its code.</summary>
/// <param name="TeamId">None where he has no team.</param>
/// <param name="IsSuggested">Neither friends nor a clan connect them.</param>
[AnalyticsEvent("TeamUpRequestSent")]
internal sealed record TeamUpRequestSent(
    string RequestType, int League, int PlayerTrophies, string? TeamId, bool IsFriend = false, bool IsClanMember = false, bool IsSuggested = false, string InviteeId = "", int InviteeTrophies = 0);
