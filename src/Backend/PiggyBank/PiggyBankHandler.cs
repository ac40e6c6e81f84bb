/*
 * Opens the piggy bank in one of two ways. OpenPiggyBank takes the payment and gives the prizes at
 * once. For a store purchase, CanOpenPiggyBank draws the prizes and keeps them as a promise in
 * PiggyBankRecord, and Deliver gives them when the order arrives. Both ways draw with Prepare and
 * hand out with Give.
 */
using Backend.Hosting;
using Backend.Shop;
using Game.Account;
using Game.Account.PiggyBank;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.PiggyBank;

/// <summary>Sells players the contents of their piggy bank.</summary>
internal sealed class PiggyBankHandler(Visit visit) : IPiggyBank, IArrival, IPaymentPart
{
    private PlayerAccount Account => visit.Account;

    private Section<PiggyBankRecord> Record => Account.Get<PiggyBankRecord>();

    public void Refresh() => PiggyBankRules.Begin(Account, visit.Now);

    public async Task<OpenPiggyBankAnswer> OpenPiggyBank()
    {
        // Payment comes before the draw, so if it throws, no prizes are drawn or given.
        PiggyBankRules.Pay(Account, visit.Now);
        return Give(Prepare());
    }

    public async Task<OpenPiggyBankAnswer> CanOpenPiggyBank()
    {
        if (!PiggyBankRules.CanBeOpened(Account, visit.Now) || !PiggyBankRules.IsIap(Account))
            throw new RequestException(QuenzaCodes.PreconditionFailed, "The piggy bank cannot be bought now.");

        // The prizes are drawn once, so that asking again does not change them.
        var sku = PiggyBankRules.GetContents(Account)!.BuyInfo.Info;
        // The promise holds only while the product and the bank's contents equal those stored with
        // it; otherwise new prizes are drawn.
        if (Record.Data is { Promised: { } promised } last && last.Sku == sku && Account.PiggyBank.Data.Equals(last.Bank))
            return promised;

        promised = Prepare();
        // The bank is cloned, as a shared object would change along with the account and always
        // compare equal.
        Record.Replace(new PiggyBankRecord { Sku = sku, Promised = promised, Bank = Account.PiggyBank.Data.Clone() });
        return promised;
    }

    /// <remarks>Delivers exactly the contents that were offered, even if the bank has expired meanwhile.</remarks>
    public bool Deliver(StoreOrder order, string offerId)
    {
        if (Record.Data.Promised is not { } promised || Record.Data.Sku != order.Sku)
            return false;

        // Once the promise is cleared, a repeated order finds none and gets false instead of the
        // prizes again.
        Record.Replace(null);
        Give(promised);
        new PaymentNews(visit).Add(order, promised.Rewards);
        return true;
    }

    private OpenPiggyBankAnswer Prepare() => new()
    {
        Rewards = { RandomRewards.Decide(Account, PiggyBankRules.Draw(Account, visit.Now, visit.Random), visit.Now, visit.Random) },
        PiggyBank = PiggyBankRules.GetNext(Account, visit.Now),
    };

    private OpenPiggyBankAnswer Give(OpenPiggyBankAnswer prizes)
    {
        // The clone keeps later changes to the account's bank out of the answer, which may also
        // have been stored as a promise.
        Account.PiggyBank.Replace(prizes.PiggyBank.Clone());
        RewardRules.Earn(Account, prizes.Rewards, visit.Now);
        return prizes;
    }
}
