using Game.Account.Routes;
using Protos;

namespace Game.Account.PiggyBank;

/// <summary>Lets players get out what they have saved.</summary>
[Routes("metagame.piggyBankHandler")]
public interface IPiggyBank
{
    /// <summary>Opens the bank for gems.</summary>
    [Panics, TellsWhenCancelled] Task<OpenPiggyBankAnswer> OpenPiggyBank();

    /// <summary>Says what the player will get when he pays real money now.</summary>
    Task<OpenPiggyBankAnswer> CanOpenPiggyBank();
}
