using Game.Account.Players;
using Game.Account.Routes;
using Game.Platform.Publisher;
using Protos;

namespace Game.Metagame.Players;

/// <summary>Redeems the codes that the makers of the game give out. What they are good for comes as a letter.</summary>
public sealed partial class MetagameRedeemClient
{
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private static partial IRedeemCodes Codes { get; }

    /// <summary>The server has yet to say whether a code is good.</summary>
    public bool IsRedeeming => InFlight.Things.Contains(new RedeemedCode());

    /// <returns>Whether the code was good; false as well if nobody answered.</returns>
    public Task<bool> RedeemCode(string code) => InFlight.Once(new RedeemedCode(), async () =>
    {
        try
        {
            await Codes.RedeemCode(new RedeemCodeArgs { Code = code, ClientChannel = Publisher.SdkChannel });
            return true;
        }
        catch (RequestException failure)
        {
            Log.Warning($"[Redeem Code] Failure - [Code: {failure.Code}]: {failure.Message}");
            return false;
        }
    });

    private sealed record RedeemedCode;
}
