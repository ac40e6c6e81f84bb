using Game.Account.RemoteActions;
using Game.Metagame;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Google.Protobuf;

namespace Game.Screens.RemoteActions;

/// <summary>What the rules of live-ops can know of the player, by name: his account, and what only this program has seen.</summary>
public sealed partial class CustomFieldFetcher : ILiveOpsCriteriaFieldFetcher
{
    private const string OfferAppearedToday = "offer_appeared_today.";

    private readonly AccountFields _account;

    public CustomFieldFetcher() => _account = new AccountFields(Caches.Account, () => Caches.Clock.Now());

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    public CriteriaField? Fetch(string name) => name switch
    {
        "player.system_memory" => new(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
        "player.position_on_last_match" => new(Caches.PlayerCache.PositionOnLastMatch),
        "player.position_on_last_match_from_last" => new(Caches.PlayerCache.PositionOnLastMatchFromLast),
        _ when name.StartsWith(OfferAppearedToday, StringComparison.Ordinal) => new(PlayerPreferences.CheckContextualOfferAppearedToday(name[OfferAppearedToday.Length..])),
        "environment" => CriteriaField.OfText("production"),
        "client_version" => CriteriaField.OfText(BuildInfo.AppVersion),
        _ => _account.Fetch(name),
    };

    public IReadOnlyList<CriteriaField>? FetchArray(string name) => _account.FetchArray(name);

    public IMessage? AutoFetch(string name) => _account.AutoFetch(name);
}
