using Game.Account.Routes;
using Protos;

namespace Game.Account.PiggyBank;

/// <summary>Sells players the contents of their piggy bank.</summary>
[Routes("metagame.piggyBankHandler")]
public interface IPiggyBank
{
    /// <summary>Opens the bank for gems.</summary>
    [Panics, TellsWhenCancelled] Task<OpenPiggyBankAnswer> OpenPiggyBank();

    /// <summary>Returns the rewards that the player gets when paying real money now.</summary>
    Task<OpenPiggyBankAnswer> CanOpenPiggyBank();
}
