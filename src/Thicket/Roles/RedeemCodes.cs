using System.Text.Json;
using Game.Platform.Texts;
using Google.Protobuf;
using Protos;

namespace Thicket.Roles;

/// <summary>The codes that players can redeem, in a file that may change while the server runs: <c>{"OTTERS": {"rewards": [{"category": "currency", "type": "hard", "amount": 50}]}}</c>.</summary>
internal sealed class RedeemCodes(string folder)
{
    private readonly string _path = Path.Combine(folder, "codes.json");

    /// <summary>What a code is good for; none for an unknown one.</summary>
    public RewardList? Find(string code)
    {
        try
        {
            var codes = File.Exists(_path) ? JsonText.Read<Dictionary<string, JsonElement>>(File.ReadAllText(_path))! : [];
            var name = codes.Keys.FirstOrDefault(known => known.Equals(code, StringComparison.OrdinalIgnoreCase));
            return name == null ? null : JsonParser.Default.Parse<RewardList>(codes[name].GetRawText());
        }
        catch (Exception exception) when (exception is JsonException or InvalidProtocolBufferException or IOException)
        {
            Log.Error($"{_path}: {exception.Message}");
            return null;
        }
    }
}
