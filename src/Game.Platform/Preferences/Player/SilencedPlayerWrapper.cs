namespace Game.Platform.Preferences;

/// <summary>The stored list of silenced players by their ids.</summary>
public sealed class SilencedPlayerWrapper
{
    public Dictionary<string, SilencedPlayer> SilencedPlayers { get; set; } = [];
}
