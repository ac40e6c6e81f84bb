using Game.Account;
using Game.Account.Clans;
using Protos;

namespace Game.Metagame.Clans;

/// <summary>The requests of clan members for help with their chests.</summary>
public sealed class ClanChestHelps
{
    private readonly MetagameCacheCollection _caches;
    private readonly Changes _changes;
    private readonly Action _notify;
    private readonly List<ChestHelpRequest> _requests = [];
    private bool _isLoaded;

    internal ClanChestHelps(MetagameCacheCollection caches, Changes changes, Action notify) => (_caches, _changes, _notify) = (caches, changes, notify);

    /// <summary>True once the requests have been loaded. Each login forgets them.</summary>
    public bool IsLoaded
    {
        get
        {
            _changes.Read();
            return _isLoaded;
        }
    }

    /// <summary>All requests: the player's own first, then those that the player has not helped with, then by end time.</summary>
    public IReadOnlyList<ChestHelpRequest> All
    {
        get
        {
            _changes.Read();
            IEnumerable<ChestHelpRequest> all = Own is { } own && !_requests.Exists(IsOwn) ? [.. _requests, own] : _requests;
            return [.. all.OrderBy(request => !IsOwn(request)).ThenBy(static request => request.Helped).ThenBy(static request => request.ExpiresAt)];
        }
    }

    /// <summary>The player's own request; null without one.</summary>
    public ChestHelpRequest? Own => ChestHelpRules.FindOwn(Account, Now);

    /// <summary>The requests with which the player can help now.</summary>
    public IReadOnlyList<ChestHelpRequest> Eligible => [.. All.Where(IsEligible)];

    /// <summary>The gold for helping with all these requests.</summary>
    public int CoinsForAll => Eligible.Sum(request => (int)(Config.GetRewardsForSpeedUpHelp(request.ChestType).FirstOrDefault()?.Amount ?? 0));

    private PlayerAccount Account => _caches.Account;

    private MetagameClanConfig Config => Account.Config.ClanConfig;

    private long Now => _caches.Clock.Now();

    public bool CanAsk(int slot) => _caches.FeatureToggleCache.FeatureStatus is { Clans: true, ClanChestHelp: true } && ChestHelpRules.CanAsk(Account, slot, Now);

    /// <summary>Whether to suggest a request for help. Nobody could help a player who is alone in the clan.</summary>
    public bool IsWorthAsking(int slot) => CanAsk(slot) && !_caches.ClanCache.IsAlone;

    public bool IsEligible(ChestHelpRequest request) =>
        !request.Helped && !IsOwn(request) && (ulong)Now < request.ExpiresAt && request.HelpsReceived < Config.GetMaxHelps(request.ChestType);

    public ChestHelpRequest? Find(string requestId) => All.FirstOrDefault(request => request.Id == requestId);

    public void Set(IEnumerable<ChestHelpRequest> requests)
    {
        Forget();
        _isLoaded = true;
        _requests.AddRange(requests);
        _notify();
    }

    /// <summary>Updates requests from the server. Requests that the player has already helped with stay marked.</summary>
    public void Update(IEnumerable<ChestHelpRequest> requests)
    {
        using var _ = Account.Hold();
        foreach (var request in requests)
        {
            var known = _requests.Find(other => other.Id == request.Id);
            _requests.Remove(known!);
            if (!IsOwn(request) && request.HelpsReceived >= Config.GetMaxHelps(request.ChestType))
                continue;

            var current = request.Clone();
            current.Helped |= known?.Helped ?? false;
            _requests.Add(current);
            if (IsOwn(request))
                CatchUp(request.HelpsReceived);
        }

        _notify();
    }

    public void Remove(string requestId)
    {
        if (_requests.RemoveAll(request => request.Id == requestId) > 0)
            _notify();
    }

    internal void RemoveOf(string memberId) => _requests.RemoveAll(request => request.PlayerId == memberId);

    internal void Forget()
    {
        _isLoaded = false;
        _requests.Clear();
    }

    private bool IsOwn(ChestHelpRequest request) => request.PlayerId == Account.Player.Data.Id;

    /// <summary>Applies helps to the player's own chest that have not been counted yet.</summary>
    private void CatchUp(int helps)
    {
        while (Own is { } own && own.HelpsReceived < helps)
            ChestHelpRules.Receive(Account, Now);
    }
}
