using System.Text.Json.Serialization;

namespace Game.LiveOps.Inbox;

/// <summary>One piece of news.</summary>
/// <param name="ReleaseEpoch">When it came out, in Unix seconds.</param>
public sealed record Mail(string Id, string Type, long ReleaseEpoch)
{
    /// <summary>The player has read nothing of this type that came out as late.</summary>
    [JsonIgnore] public bool IsNew { get; internal set; }

    internal bool IsValid => Id is { Length: > 0 } && Type is { Length: > 0 } && ReleaseEpoch != 0;
}
