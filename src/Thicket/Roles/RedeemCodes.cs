using Backend.Players;
using Backend.Web;
using Game.Account.Configuration;
using Protos;

namespace Thicket.Roles;

/// <summary>The codes that players can redeem, in a file that may change while the server runs: <c>{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}</c>.</summary>
internal sealed class RedeemCodes(string folder)
{
    private const string Name = "codes.json";

    /// <summary>A code with a mistake brings nothing, and nobody loses it.</summary>
    private static readonly EditedFormat Format = new(CodePlan.Descriptor) { Entries = [RewardList.Descriptor] };

    private readonly EditedFiles _files = new(folder, static _ => null, Log.Error);
    private string _text = "";
    private CodePlan _plan = new();

    /// <summary>What a code is good for; none for an unknown one.</summary>
    /// <remarks>While the file makes no sense, the last codes that did hold.</remarks>
    public RewardList? Find(string code)
    {
        var text = _files.FindText(Name) ?? "{}";
        if (text != _text)
            Read(_text = text);

        return _plan.Codes.FirstOrDefault(known => known.Key.Equals(code, StringComparison.OrdinalIgnoreCase)).Value;
    }

    private void Read(string text)
    {
        // The file is the map alone; what is put around it moves no line.
        var json = new EditedJson(Name, $"{{\"codes\": {text}\n}}", Format);
        foreach (var mistake in json.Mistakes)
            Log.Error(mistake);

        if (json.Content != null)
            _plan = (CodePlan)json.ToMessage();
    }
}
