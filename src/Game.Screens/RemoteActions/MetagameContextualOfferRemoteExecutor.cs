using System.Text.RegularExpressions;
using Game.Account.RemoteActions;
using Game.Metagame.Shop;

namespace Game.Screens.RemoteActions;

/// <summary>Requests a contextual offer, which home shows at once.</summary>
public sealed partial class MetagameContextualOfferRemoteExecutor(ILiveOpsCriteriaFieldFetcher fields) : IRemoteActionExecutor
{
    private const string Kind = "ctx_";
    private const string NoPayload = "{}";

    [Dependency] private partial MetagameContextualOfferClient Offers { get; }
    [Dependency] private partial MetagameShopCache Shop { get; }
    [Dependency] private partial OfferRequests Requests { get; }

    public bool CanExecuteAction(string actionType) => actionType.StartsWith(Kind, StringComparison.Ordinal);

    /// <exception cref="InvalidCastException">The payload names a field that is not a text.</exception>
    public void ExecuteLiveOpsAction(string actionType, string payload, int actionId)
    {
        var suffix = FindSuffix(payload);
        Requests.Add(async () =>
        {
            var bundle = await Offers.GetContextualOffer(actionType, suffix, payload.Length > 0 ? payload : NoPayload);
            Shop.OnNewContextualOffer(bundle, actionId);
        });
    }

    /// <summary>The subject of the offer: the value of the field that the payload names.</summary>
    private string FindSuffix(string payload)
    {
        if (SuffixKey.Match(payload) is not { Success: true, Groups: var groups } || fields.Fetch(groups[1].Value) is not { } field)
            return "";

        return field.Value as string ?? throw new InvalidCastException($"An offer cannot be about \"{groups[1].Value}\".");
    }

    [GeneratedRegex("""
        "suffixKey":\s?"([^"]+)"
        """)]
    private static partial Regex SuffixKey { get; }
}
