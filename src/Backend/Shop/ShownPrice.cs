using Backend.Hosting;
using Game.Account.Connection;
using Protos;

namespace Backend.Shop;

/// <summary>Charges the price that the player saw, even if a discount begins or ends while the request is on its way.</summary>
internal static class ShownPrice
{
    /// <summary>Seconds by which the client's clock may be ahead.</summary>
    public const int SecondsAhead = 2;

    /// <summary>Finds the time, close to now, at which the price was lowest.</summary>
    /// <remarks>If the price has changed, the client may have charged another one and is told to reload the account.</remarks>
    public static long FindMoment(Visit visit, Func<long, int> getPrice)
    {
        long[] moments = [visit.Now, visit.Now - OfferNews.SecondsOnTheWay, visit.Now + SecondsAhead];
        var prices = moments.Select(getPrice).ToArray();
        if (prices.Distinct().Skip(1).Any())
            visit.Send(ILogin.Outdated, new DefaultAnswer());

        return moments[Array.IndexOf(prices, prices.Min())];
    }
}
