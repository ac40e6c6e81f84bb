using Game.Account.Shop;
using Game.Metagame.Players;
using Protos;

namespace Game.Screens.StatusBar;

/// <summary>What the player can pay with, as screens show it: all that the account has but for what is still on its way there.</summary>
/// <remarks>
/// The account has everything at once. A screen that shows a gain lets it fly: <c>Wallet.Earn(rewards)</c> after it was booked,
/// or <c>Wallet.Hold(rewards)</c> before something else comes between, and <see cref="Gain.Fly"/> after that.
/// </remarks>
public sealed partial class WalletController
{
    [Dependency] private partial MetagamePlayerCache Player { get; }

    private readonly Dictionary<WalletPanels, Observable<int>> _onTheWay = new()
    {
        [WalletPanels.Gold] = new(),
        [WalletPanels.Gems] = new(),
        [WalletPanels.ClanTickets] = new(),
    };

    public int Gold => Player.Gold - _onTheWay[WalletPanels.Gold].Value;
    public int Gems => Player.Gems - _onTheWay[WalletPanels.Gems].Value;
    public int ClanTickets => Player.ClanTickets - _onTheWay[WalletPanels.ClanTickets].Value;

    /// <summary>The bar that gains fly to, while there is one.</summary>
    internal StatusView? Bar { get; set; }

    /// <summary>Lets the currencies among rewards that the account has just got fly to the wallet, which counts up as they arrive.</summary>
    /// <param name="from">Where they come from: by default from where the player has tapped.</param>
    public void Earn(IEnumerable<Reward> rewards, Component? from = null) => Hold(rewards).Fly(from);

    /// <inheritdoc cref="Earn(IEnumerable{Reward}, Component?)"/>
    public void Earn(int gold = 0, int gems = 0, int clanTickets = 0, Component? from = null) => Hold(gold, gems, clanTickets).Fly(from);

    /// <summary>Keeps back what the account has got until it flies to the wallet, or until the result is disposed of.</summary>
    public Gain Hold(IEnumerable<Reward> rewards)
    {
        var (gold, gems) = (0L, 0L);
        foreach (var reward in rewards)
        {
            var worth = ShopCurrency.Of(reward);
            (gold, gems) = (gold + worth.Gold, gems + worth.Gems);
        }

        return Hold((int)Math.Min(gold, int.MaxValue), (int)Math.Min(gems, int.MaxValue));
    }

    /// <inheritdoc cref="Hold(IEnumerable{Reward})"/>
    public Gain Hold(int gold = 0, int gems = 0, int clanTickets = 0) =>
        new(this, [.. new (WalletPanels, int)[] { (WalletPanels.Gold, gold), (WalletPanels.Gems, gems), (WalletPanels.ClanTickets, clanTickets) }.Where(static part => part.Item2 > 0)]);

    internal void Keep(WalletPanels currency, int amount) => _onTheWay[currency].Value += amount;
}

/// <summary>Something that the account has got and the wallet does not show yet.</summary>
public sealed class Gain : IDisposable
{
    private readonly WalletController _wallet;
    private readonly List<(WalletPanels Currency, int Amount)> _parts;

    internal Gain(WalletController wallet, List<(WalletPanels Currency, int Amount)> parts)
    {
        (_wallet, _parts) = (wallet, parts);
        foreach (var (currency, amount) in parts)
            wallet.Keep(currency, amount);
    }

    /// <summary>Lets it fly to the wallet, which comes over whatever lies there. Without a wallet on the screen it is simply there.</summary>
    /// <param name="from">Where it comes from: by default from where the player has tapped.</param>
    public void Fly(Component? from = null)
    {
        if (_wallet.Bar is var bar && bar.Exists())
        {
            foreach (var (currency, amount) in _parts)
                bar.Earn(currency, amount, from, () => _wallet.Keep(currency, -amount));

            _parts.Clear();
        }
        else
            Dispose();
    }

    public void Dispose()
    {
        foreach (var (currency, amount) in _parts)
            _wallet.Keep(currency, -amount);

        _parts.Clear();
    }
}
