using Backend.Hosting;
using Game.Account.Connection;
using Protos;

namespace Backend.Shop;

/// <summary>Lets players pay what they were shown, also when a promotion or a subscription begins or ends while their request is on its way.</summary>
internal static class ShownPrice
{
    /// <summary>The player's clock may be ahead.</summary>
    public const int SecondsAhead = 2;

    /// <summary>Finds the moment whose price counts, which is the lowest around now.</summary>
    /// <remarks>The player's program may have taken another one, and then fetches the account anew.</remarks>
    public static long FindMoment(Visit visit, Func<long, int> getPrice)
    {
        long[] moments = [visit.Now, visit.Now - OfferNews.SecondsOnTheWay, visit.Now + SecondsAhead];
        var prices = moments.Select(getPrice).ToArray();
        if (prices.Distinct().Skip(1).Any())
            visit.Send(ILogin.Outdated, new DefaultAnswer());

        return moments[Array.IndexOf(prices, prices.Min())];
    }
}
