using System.Text.Json;
using System.Text.Json.Serialization;

namespace Game.Account.Clans;

/// <summary>A message of the clan chat in its JSON format.</summary>
public sealed record ChatMessage
{
    public const string Game = "vennor-china";

    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web) { RespectNullableAnnotations = true };

    public string Id { get; init; } = $"urn:uuid:{Guid.NewGuid()}";

    /// <summary>Unix seconds.</summary>
    public long Timestamp { get; init; }

    public ChatMessageType Type { get; init; }

    /// <summary>The player who acts.</summary>
    public UserInfo? Requestor { get; init; }

    /// <summary>The player who is affected.</summary>
    public UserInfo? Target { get; init; }

    /// <summary>Depending on the type: a text, a sticker's key, a team's id or further JSON.</summary>
    public string Message { get; init; } = "";

    /// <summary>True if the server hides the text from others.</summary>
    public bool Blocked { get; init; }

    /// <summary>The clan's total trophies after the event that the message reports.</summary>
    public int ClanScore { get; init; }

    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";

    [JsonPropertyName("game_id")] public string GameId { get; init; } = Game;

    [JsonPropertyName("should_moderate")] public bool ShouldModerate => Type == ChatMessageType.UserMessage;

    /// <summary>Parses a message; null if it is damaged.</summary>
    public static ChatMessage? Read(ReadOnlySpan<byte> json)
    {
        try
        {
            return JsonSerializer.Deserialize<ChatMessage>(json, Json);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public string Write() => JsonSerializer.Serialize(this, Json);
}

/// <summary>A player's id, name and trophies as the clan chat shows them.</summary>
public sealed record UserInfo
{
    [JsonPropertyName("publicID")] public string PublicId { get; init; } = "";
    public string Name { get; init; } = "";
    public int Score { get; init; }
}
