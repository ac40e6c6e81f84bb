namespace Game.Platform.Preferences;

/// <summary>The stored list of silenced players, by id.</summary>
public sealed class SilencedPlayerWrapper
{
    public Dictionary<string, SilencedPlayer> SilencedPlayers { get; set; } = [];
}
