using Backend.Players;
using Backend.Web;
using Game.Account.Configuration;
using Game.Account.Players;
using Game.Account.Rewards;
using Game.Match.Hosting;
using Protos;

namespace Thicket.Serve;

/// <summary>The codes that players can redeem, in a file that may change while the server runs: <c>{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}</c>.</summary>
/// <param name="rewards">The rewards that codes can give.</param>
internal sealed class RedeemCodes(string folder, KnownRewards rewards)
{
    private const string Name = "codes.json";

    /// <summary>A code with a mistake gives no reward, and is not used up.</summary>
    private readonly EditedFormat _format = new(CodePlan.Descriptor) { Only = "codes", IgnoresCase = true, Entries = [RewardList.Descriptor], Checks = [EditedCheck.Of<Reward>(rewards.CheckPresent), EditedCheck.Of<RewardList>(CheckList)] };

    private readonly EditedFiles _files = new(folder, static _ => null, Log.Error);
    private readonly MistakeLog _mistakes = new(Log.Error, ServerLog.LogDecision);
    private string? _text;
    private CodePlan _plan = new();

    /// <summary>Returns the rewards of a code. None if it is unknown.</summary>
    /// <remarks>While the file is invalid, the last valid codes remain in force.</remarks>
    public RewardList? Find(string code)
    {
        var text = _files.FindText(Name) ?? "{}";
        if (text != _text)
            Read(_text = text);

        return _plan.Codes.FirstOrDefault(known => known.Key.Equals(code, StringComparison.OrdinalIgnoreCase)).Value;
    }

    private static IEnumerable<EditedMistake> CheckList(RewardList list) =>
        list.Rewards.Count == 0 ? [new EditedMistake(RewardList.RewardsFieldNumber, "a code without rewards is good for nothing.")] : [];

    private void Read(string text)
    {
        var json = new EditedJson(Name, text, _format);
        var plan = json.Content == null ? null : (CodePlan)json.ToMessage();
        var shortCodes = plan?.Codes.Keys.Where(static code => code.Length < IRedeemCodes.ShortestCode) ?? [];
        _mistakes.Compare(Name, [.. json.Mistakes, .. shortCodes.Select(static code => $"{Name}: players cannot type \"{code}\", since a code needs at least {IRedeemCodes.ShortestCode} characters.")], isNew: true);
        _plan = plan ?? _plan;
    }
}
