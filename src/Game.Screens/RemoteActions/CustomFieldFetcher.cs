using Game.Account.RemoteActions;
using Game.Metagame;
using Game.Platform.Device;
using Game.Platform.Preferences;
using Google.Protobuf;

namespace Game.Screens.RemoteActions;

/// <summary>The fields of the player that live-ops rules can test by name: those of the account, and those known only to this client.</summary>
public sealed partial class CustomFieldFetcher : ILiveOpsCriteriaFieldFetcher
{
    private const string OfferAppearedToday = "offer_appeared_today.";

    private static readonly Dictionary<string, Func<CustomFieldFetcher, CriteriaField>> Fields = new()
    {
        ["player.system_memory"] = static _ => new(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
        ["player.position_on_last_match"] = static of => new(of.Caches.PlayerCache.PositionOnLastMatch),
        ["player.position_on_last_match_from_last"] = static of => new(of.Caches.PlayerCache.PositionOnLastMatchFromLast),
        ["environment"] = static _ => CriteriaField.OfText("production"),
        ["client_version"] = static _ => CriteriaField.OfText(BuildInfo.AppVersion),
    };

    private readonly AccountFields _account;

    public CustomFieldFetcher() => _account = new AccountFields(Caches.Account, () => Caches.Clock.Now());

    /// <summary>The names that <see cref="Fetch"/> accepts. A name that ends with a dot is a prefix.</summary>
    public static IEnumerable<string> Names => [.. Fields.Keys, OfferAppearedToday, .. AccountFields.Names];

    [Dependency] private partial MetagameCacheCollection Caches { get; }

    public CriteriaField? Fetch(string name)
    {
        if (name.StartsWith(OfferAppearedToday, StringComparison.Ordinal))
            return new(PlayerPreferences.CheckContextualOfferAppearedToday(name[OfferAppearedToday.Length..]));

        return Fields.TryGetValue(name, out var find) ? find(this) : _account.Fetch(name);
    }

    public IReadOnlyList<CriteriaField>? FetchArray(string name) => _account.FetchArray(name);

    public IMessage? AutoFetch(string name) => _account.AutoFetch(name);
}
