using System.Text.Json.Serialization;

namespace Game.LiveOps.Inbox;

/// <summary>An entry in the inbox.</summary>
/// <param name="ReleaseEpoch">The time of publication in Unix seconds.</param>
public sealed record Mail(string Id, string Type, long ReleaseEpoch)
{
    /// <summary>True if the mail is newer than all mails of its type that the player has read.</summary>
    [JsonIgnore] public bool IsNew { get; internal set; }

    internal bool IsValid => Id is { Length: > 0 } && Type is { Length: > 0 } && ReleaseEpoch != 0;
}
