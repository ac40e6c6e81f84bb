using Backend.Hosting;
using Game.Account;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <summary>Tells players what their purchases have brought, again at each login until the
/// client confirms it. The player may be offline when the store confirms a payment.</summary>
internal sealed class PaymentNews(Visit visit) : IArrival
{
    /// <summary>The number of unconfirmed messages kept for a player, in case a client never confirms.</summary>
    private const int MostKept = 20;

    private Section<PaymentRecord> Record => visit.Account.Get<PaymentRecord>();

    public void Add(StoreOrder order, IEnumerable<Reward> rewards) => visit.Send(IShop.Delivered, Keep(order.TransactionId, rewards));

    /// <summary>Stores a message without sending it, for a purchase whose rewards are also in the request's answer.</summary>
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
