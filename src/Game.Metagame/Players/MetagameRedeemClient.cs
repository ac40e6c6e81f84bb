using Game.Account.Players;
using Game.Account.Routes;
using Game.Platform.Publisher;
using Protos;

namespace Game.Metagame.Players;

/// <summary>Redeems gift codes that the publisher hands out. The gifts arrive in the player's mail.</summary>
public sealed partial class MetagameRedeemClient
{
    [Dependency] private partial InFlight InFlight { get; }
    [Dependency] private partial CorvixClient Publisher { get; }
    [Dependency] private static partial IRedeemCodes Codes { get; }

    /// <summary>True while the server checks a code.</summary>
    public bool IsRedeeming => InFlight.Things.Contains(new RedeemedCode());

    /// <returns>True if the code was valid. False also if no answer came.</returns>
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
