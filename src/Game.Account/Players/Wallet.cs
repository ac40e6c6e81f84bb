namespace Game.Account.Players;

/// <summary>The player's gold, gems and clan tickets. Gold and gems may become negative, as a debt.</summary>
/// <remarks>Spending does not check the balance. The rules do so before.</remarks>
public sealed class Wallet
{
    private readonly PlayerAccount _account;

    internal Wallet(PlayerAccount account) => _account = account;

    public int Gold => unchecked((int)_account.Player.Data.Gold);

    public int Gems => _account.Player.Data.Gems;

    public int ClanTickets => unchecked((int)_account.Player.Data.ClanTickets);

    public bool IsInDebt => Gold < 0 || Gems < 0;

    /// <param name="amount">A negative amount is spent.</param>
    public void EarnGold(int amount)
    {
        if (amount < 0)
            SpendGold(-amount);
        else
            SetGold(Add(Gold, amount));
    }

    public void SpendGold(int amount)
    {
        SetGold(Gold - amount);
        if (amount > 0)
            _account.Tell(new GoldSpent(amount));
    }

    public void EarnGems(int amount) => SetGems(Add(Gems, amount));

    public void SpendGems(int amount) => SetGems(Gems - amount);

    /// <summary>Takes gems, but not below 0.</summary>
    public void SafeSpendGems(int amount) => SetGems(Math.Max(0, Gems - amount));

    public void EarnClanTickets(int amount) => SetClanTickets(Add(ClanTickets, amount));

    public void SpendClanTickets(int amount) => SetClanTickets(ClanTickets - amount);

    public void SetClanTickets(int amount)
    {
        _account.Player.Data.ClanTickets = unchecked((uint)amount);
        _account.Player.Touch();
    }

    private static int Add(int balance, int amount) => (int)Math.Min(int.MaxValue, (long)balance + amount);

    private void SetGold(int amount)
    {
        _account.Player.Data.Gold = unchecked((uint)amount);
        _account.Player.Touch();
    }

    private void SetGems(int amount)
    {
        _account.Player.Data.Gems = amount;
        _account.Player.Touch();
    }
}

/// <summary>Raised when gold was spent or taken away.</summary>
public sealed record GoldSpent(int Amount);
