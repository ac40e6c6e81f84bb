/*
 * Fills in the server's version, its stack name and its feature flags when a player's
 * authentication is answered; the flags are constants except for the appeal button, which needs at
 * least one appeal in the support book.
 */
using Backend.Hosting;
using Backend.Support;
using Protos;

namespace Backend.AbTests;

/// <summary>Tells clients which features this server offers.</summary>
internal sealed class FeatureSwitches(Visit visit) : IArrival
{
    /// <summary>
    /// Read once per process and used for both version fields.
    /// </summary>
    private static readonly string Version = typeof(FeatureSwitches).Assembly.GetName().Version!.ToString();

    public void Complete(AuthenticatePlayerAnswer answer)
    {
        // Clients see "test" exactly when the options allow cheats.
        answer.DataMeta = new DataMeta { ServerBuildVersion = Version, GameServerBuildVersion = Version, ServerStack = visit.Options.AllowsCheats ? "test" : "stable" };
        answer.FeatureStatus = new DataFeatureStatus
        {
            Clans = true,
            ClanChat = true,
            ClanChatStickers = true,
            ClanPartyInvite = true,
            ClanChestHelp = true,
            ClanPurchases = true,
            ClanHelpAll = true,
            ClanChestHelpTracker = true,
            Seasons = true,
            SubscriptionBundle = true,
            ReportButton = true,
            ModeratedMessageAppealButton = visit.Shared<SupportBook>().Read().Appeals.Length > 0,
            UseTreats = true,
            Ads = true,
        };
    }
}
