using Backend.Hosting;
using Game.Account;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Tells players what their purchases have brought until they know it, since they may be away by then: when the store confirms a payment, or when the answer leaves.</summary>
internal sealed class PaymentNews(Visit visit) : IArrival
{
    /// <summary>Programs that never answer do not fill the account.</summary>
    private const int MostKept = 20;

    private Section<PaymentRecord> Record => visit.Account.Get<PaymentRecord>();

    public void Add(StoreOrder order, IEnumerable<Reward> rewards) => visit.Send(IShop.Delivered, Keep(order.TransactionId, rewards));

    /// <summary>Notes what somebody has got who will hear of it in another way, if he does.</summary>
    public PurchaseAnswer Keep(string code, IEnumerable<Reward> rewards)
    {
        var news = new PurchaseAnswer { Code = code, Rewards = { rewards } };
        var untold = Record.Data.Untold;
        if (untold.Count == MostKept)
            untold.RemoveAt(0);

        untold.Add(news);
        Record.Touch();
        return news;
    }

    public void Confirm(string code)
    {
        var untold = Record.Data.Untold;
        if (untold.FirstOrDefault(news => news.Code == code) is not { } known)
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
