using Game.Account.Shop;
using Game.Metagame;
using Game.Screens.Chests;
using Protos;

namespace Game.Screens.StatusBar;

/// <summary>What the player can pay with, as screens show it: all that the account has but for what is still on its way there.</summary>
/// <remarks>
/// The account has everything at once. A screen that shows a gain lets it fly: <c>Wallet.Earn(rewards)</c> after it was booked,
/// or <c>Wallet.Hold(rewards)</c> before something else comes between, and <see cref="Gain.Fly"/> after that.
/// </remarks>
public sealed partial class WalletController
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private readonly Dictionary<Currency, Observable<int>> _onTheWay = [];

    public int Gold => Count(Caches.PlayerCache.Gold, new(WalletPanels.Gold));
    public int Gems => Count(Caches.PlayerCache.Gems, new(WalletPanels.Gems));
    public int ClanTickets => Count(Caches.PlayerCache.ClanTickets, new(WalletPanels.ClanTickets));
    public int Energy => Count((int)Caches.PlayerCache.EventEnergyAmount, new(WalletPanels.Energy));

    /// <summary>The bar that gains fly to, while there is one. With it everything ends that was on its way, also what somebody has kept back and forgotten.</summary>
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

    /// <summary>Counts the bars that have gone.</summary>
    internal int Life { get; private set; }

    public int GetEventCurrency(string name) => Count(Caches.LiveOpsEventsCache.GetCurrencyAmount(name), new(WalletPanels.EventTickets, name));

    /// <summary>Lets the currencies among rewards that the account has just got fly to the wallet, which counts up as they arrive.</summary>
    /// <param name="from">Where they come from: by default from where the player has tapped.</param>
    public void Earn(IEnumerable<Reward> rewards, Component? from = null) => Hold(rewards).Fly(from);

    /// <inheritdoc cref="Earn(IEnumerable{Reward}, Component?)"/>
    public void Earn(int gold = 0, int gems = 0, int clanTickets = 0, Component? from = null) => Hold(gold, gems, clanTickets).Fly(from);

    /// <summary>Keeps back what the account has got until it flies to the wallet, or until the result is disposed of.</summary>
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

    /// <summary>Who spends what is still on its way has nothing, and owes nothing.</summary>
    private int Count(int amount, Currency currency) => amount - (amount < 0 ? OnTheWay(currency).Value : Math.Min(amount, OnTheWay(currency).Value));

    private Observable<int> OnTheWay(Currency currency)
    {
        if (!_onTheWay.TryGetValue(currency, out var amount))
            _onTheWay[currency] = amount = new Observable<int>();

        return amount;
    }
}

/// <summary>Something that players pay with.</summary>
/// <param name="Panel">Where the status bar shows it.</param>
/// <param name="Name">Which one of the events' currencies it is.</param>
internal readonly record struct Currency(WalletPanels Panel, string Name = "");

/// <summary>Something that the account has got and the wallet does not show yet.</summary>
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

    /// <summary>Lets it fly to the wallet, which comes over whatever lies there. Without a wallet on the screen it is simply there.</summary>
    /// <param name="from">Where it comes from: by default from where the player has tapped.</param>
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
