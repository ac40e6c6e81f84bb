using System.Text.Json;
using System.Text.Json.Serialization;

namespace Game.Account.Clans;

/// <summary>A message of the clan chat, as it travels.</summary>
public sealed record ChatMessage
{
    public const string Game = "vennor-china";

    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web) { RespectNullableAnnotations = true };

    public string Id { get; init; } = $"urn:uuid:{Guid.NewGuid()}";

    /// <summary>Unix seconds.</summary>
    public long Timestamp { get; init; }

    public ChatMessageType Type { get; init; }

    /// <summary>Who does something.</summary>
    public UserInfo? Requestor { get; init; }

    /// <summary>To whom it is done.</summary>
    public UserInfo? Target { get; init; }

    /// <summary>A text, the key of a sticker, the id of a team or more JSON, by the type.</summary>
    public string Message { get; init; } = "";

    /// <summary>The server holds the message back from others.</summary>
    public bool Blocked { get; init; }

    /// <summary>What the clan's members have together since this message.</summary>
    public int ClanScore { get; init; }

    [JsonPropertyName("player_id")] public string PlayerId { get; init; } = "";

    [JsonPropertyName("game_id")] public string GameId { get; init; } = Game;

    [JsonPropertyName("should_moderate")] public bool ShouldModerate => Type == ChatMessageType.UserMessage;

    /// <summary>Reads a message; none when it is damaged.</summary>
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

/// <summary>A player as the clan chat names him.</summary>
public sealed record UserInfo
{
    [JsonPropertyName("publicID")] public string PublicId { get; init; } = "";
    public string Name { get; init; } = "";
    public int Score { get; init; }
}
