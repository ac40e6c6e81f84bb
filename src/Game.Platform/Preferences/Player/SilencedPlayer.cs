using Game.Platform.Clock;

namespace Game.Platform.Preferences;

/// <summary>A player whose team invitations are ignored for a while.</summary>
/// <param name="Timestamp">When the player was silenced, in Unix seconds.</param>
public sealed record SilencedPlayer(string PlayerId, long Timestamp)
{
    public const long SilenceDurationSeconds = 300;

    public bool IsStillSilenced() => Runtime.Current.Time.UtcNow.ToEpoch() < Timestamp + SilenceDurationSeconds;
}
