using Backend.Hosting;
using Game.Account;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Tells players what their payments have brought until they know it, since they may be away when the store confirms one.</summary>
internal sealed class PaymentNews(Visit visit) : IArrival
{
    /// <summary>Programs that never answer do not fill the account.</summary>
    private const int MostKept = 20;

    private Section<PaymentRecord> Record => visit.Account.Get<PaymentRecord>();

    public void Add(StoreOrder order, IEnumerable<Reward> rewards)
    {
        var news = new PurchaseAnswer { Code = order.TransactionId, Rewards = { rewards } };
        var untold = Record.Data.Untold;
        if (untold.Count == MostKept)
            untold.RemoveAt(0);

        untold.Add(news);
        Record.Touch();
        visit.Send(IShop.Delivered, news);
    }

    public void Confirm(string transactionId)
    {
        var untold = Record.Data.Untold;
        if (untold.FirstOrDefault(news => news.Code == transactionId) is not { } known)
            return;

        untold.Remove(known);
        Record.Touch();
    }

    public void Complete(AuthenticatePlayerAnswer answer)
    {
        foreach (var news in Record.Data.Untold)
            visit.Send(IShop.Delivered, news);
    }
}
