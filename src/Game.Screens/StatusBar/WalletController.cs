using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Chests;
using Protos;

namespace Game.Screens.StatusBar;

/// <summary>The player's currencies as screens show them: the account's amounts without those that are still flying to the wallet.</summary>
/// <remarks>
/// The account gets a reward at once. A screen that shows it lets it fly to the wallet: <c>Wallet.Earn(rewards)</c> after it was booked,
/// or <c>Wallet.Hold(rewards)</c> if the screen shows something else first, and then <see cref="Gain.Fly"/>.
/// </remarks>
public sealed partial class WalletController
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private readonly Dictionary<Currency, Observable<int>> _onTheWay = [];

    public int Gold => Count(Caches.PlayerCache.Gold, new(WalletPanels.Gold));
    public int Gems => Count(Caches.PlayerCache.Gems, new(WalletPanels.Gems));
    public int ClanTickets => Count(Caches.PlayerCache.ClanTickets, new(WalletPanels.ClanTickets));
    public int Energy => Count((int)Caches.PlayerCache.EventEnergyAmount, new(WalletPanels.Energy));

    /// <summary>Whether rewards are still flying to the wallet, or wait to do so.</summary>
    public bool IsFilling => _onTheWay.Values.Any(static amount => amount.Value > 0);

    /// <summary>
    /// The status bar to which rewards fly; null while there is none. When it goes, all held amounts are released, even those that a caller forgot.
    /// </summary>
    internal StatusView? Bar
    {
        get;
        set
        {
            field = value;
            if (value.Exists())
                return;

            Life++;
            foreach (var amount in _onTheWay.Values)
                amount.Value = 0;
        }
    }

    /// <summary>Counts the status bars that are gone, so that gains from the time of an earlier one are ignored.</summary>
    internal int Life { get; private set; }

    public int GetEventCurrency(string name) => Count(Caches.LiveOpsEventsCache.GetCurrencyAmount(name), new(WalletPanels.EventTickets, name));

    /// <summary>Lets the currencies of rewards that the account has just received fly to the wallet, which counts up as they arrive.</summary>
    /// <param name="from">Where the flight starts; null for the player's last tap.</param>
    public void Earn(IEnumerable<Reward> rewards, Component? from = null) => Hold(rewards).Fly(from);

    /// <inheritdoc cref="Earn(IEnumerable{Reward}, Component?)"/>
    public void Earn(int gold = 0, int gems = 0, int clanTickets = 0, Component? from = null) => Hold(gold, gems, clanTickets).Fly(from);

    /// <summary>Hides an amount that the account has received, until it flies to the wallet or the result is disposed of.</summary>
    public Gain Hold(IEnumerable<Reward> rewards) => new(this, rewards.Select(Read));

    /// <inheritdoc cref="Hold(IEnumerable{Reward})"/>
    public Gain Hold(int gold = 0, int gems = 0, int clanTickets = 0) =>
        new(this, [(new(WalletPanels.Gold), gold), (new(WalletPanels.Gems), gems), (new(WalletPanels.ClanTickets), clanTickets)]);

    internal void Keep(Currency currency, int amount, int life)
    {
        if (life == Life)
            OnTheWay(currency).Value += amount;
    }

    private static (Currency Currency, int Amount) Read(Reward reward)
    {
        if (reward.Category == RewardCategory.Energy)
            return (new(WalletPanels.Energy), (int)reward.Amount);

        var worth = ShopCurrency.Of(reward);
        return worth.Gold > 0 ? (new(WalletPanels.Gold), worth.Gold)
            : worth.Gems > 0 ? (new(WalletPanels.Gems), worth.Gems)
            : (new(WalletPanels.EventTickets, worth.EventCurrencyName), worth.EventCurrencyAmount);
    }

    /// <summary>The amount to show. If the player spends currency that is still flying, the wallet shows 0 instead of a negative amount.</summary>
    private int Count(int amount, Currency currency) => amount - (amount < 0 ? OnTheWay(currency).Value : Math.Min(amount, OnTheWay(currency).Value));

    private Observable<int> OnTheWay(Currency currency)
    {
        if (!_onTheWay.TryGetValue(currency, out var amount))
            _onTheWay[currency] = amount = new Observable<int>();

        return amount;
    }
}

/// <summary>A currency.</summary>
/// <param name="Panel">The panel in the status bar that shows it.</param>
/// <param name="Name">The name of an event's currency; empty for others.</param>
internal readonly record struct Currency(WalletPanels Panel, string Name = "");

/// <summary>An amount that the account has received and the wallet does not show yet.</summary>
public sealed class Gain : IDisposable
{
    private readonly WalletController _wallet;
    private readonly int _life;
    private readonly List<(Currency Currency, int Amount)> _parts;

    internal Gain(WalletController wallet, IEnumerable<(Currency Currency, int Amount)> parts)
    {
        (_wallet, _life, _parts) = (wallet, wallet.Life, [.. parts.Where(static part => part.Amount > 0).GroupBy(static part => part.Currency).Select(static same => (same.Key, same.Sum(static part => part.Amount)))]);
        foreach (var (currency, amount) in _parts)
            wallet.Keep(currency, amount, _life);
    }

    /// <summary>Lets the amount fly to the wallet, which moves above all screens for it. Without a status bar the amount shows at once.</summary>
    /// <param name="from">Where the flight starts; null for the player's last tap.</param>
    public void Fly(Component? from = null)
    {
        if (_wallet.Bar is var bar && bar.Exists())
        {
            var (gold, gems) = (AmountOf(WalletPanels.Gold), AmountOf(WalletPanels.Gems));
            if (gold + gems > 0)
                new ChestReports().ShowInWallet(gold, gems);

            foreach (var (currency, amount) in _parts)
                bar.Earn(currency, amount, from, () => _wallet.Keep(currency, -amount, _life));

            _parts.Clear();
        }
        else
            Dispose();
    }

    public void Dispose()
    {
        foreach (var (currency, amount) in _parts)
            _wallet.Keep(currency, -amount, _life);

        _parts.Clear();
    }

    private int AmountOf(WalletPanels panel) => _parts.Where(part => part.Currency.Panel == panel).Sum(static part => part.Amount);
}
