using Game.Account.Clans;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Clans;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Clans;

/// <summary>Applies for clans, at most once a day for each clan, and tells the player the result.</summary>
public sealed partial class ClanJoinRequestHandler
{
    private const long SecondsBetweenRequests = 24 * 60 * 60;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameClanClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>Whether the player has applied for this clan within the last day.</summary>
    public bool IsRequestSent(string clanId) => SecondsToWait(clanId) > 0;

    /// <returns>Whether the player is in the clan now.</returns>
    public async Task<bool> Execute(string clanId)
    {
        if (Caches.PlayerCache.League < Caches.Account.Config.ClanConfig.MinLeagueToJoinClan)
            return Tell("clan_join_request_blocked", ToastMessageType.ForbiddenAction);

        if (SecondsToWait(clanId) is > 0 and var left)
        {
            Wireframe.ShowLocalizedMessage(Localize("clan_join_cooldown", TimeTexts.PrettyStringFromSeconds(left)), ToastMessageType.Warning);
            return false;
        }

        bool isApproved;
        try
        {
            isApproved = await Client.ApplyForClan(clanId);
        }
        catch (RequestException refusal) when (refusal.Code == QuenzaCodes.Conflict)
        {
            // The player has already applied on another device.
            Note(clanId);
            return Tell("clan_application_sent", ToastMessageType.Confirmation);
        }
        catch (RequestException refusal) when (refusal.Message == ClanRules.NoRoom)
        {
            return Tell("error_clan_full", ToastMessageType.ForbiddenAction);
        }
        catch (Exception failure) when (failure is RequestException or OperationCanceledException)
        {
            return Tell("clan_join_error", ToastMessageType.Error);
        }

        // A member may leave the clan and join again, so that only open applications block further ones.
        if (!isApproved)
            Note(clanId);

        Analytics.Send(new AppliedForClan(clanId));
        Tell(isApproved ? "clan_join_success" : "clan_application_sent", ToastMessageType.Confirmation);
        if (isApproved)
            Analytics.Send(new JoinedClan(clanId));

        return isApproved;
    }

    private void Note(string clanId) => PlayerPreferences.SetClanApplicationDate(clanId, Caches.Clock.GetDateTime());

    private long SecondsToWait(string clanId) =>
        PlayerPreferences.GetClanApplicationDate(clanId)?.TotalSeconds() + SecondsBetweenRequests - Caches.Clock.Now() is > 0 and <= SecondsBetweenRequests and var left ? (long)left : 0;

    private bool Tell(string key, ToastMessageType type)
    {
        Wireframe.ShowMessage(key, type);
        return false;
    }

    [AnalyticsEvent("AppliedForClan")]
    private sealed record AppliedForClan(string ClanId);

    [AnalyticsEvent("JoinedClan")]
    private sealed record JoinedClan(string ClanId);
}
