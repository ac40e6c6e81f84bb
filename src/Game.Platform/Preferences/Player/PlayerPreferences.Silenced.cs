namespace Game.Platform.Preferences;

/// <summary>Players whose invitations are ignored for a while.</summary>
public static partial class PlayerPreferences
{
    public static SilencedPlayerWrapper GetSilencedPlayersList() => GetObject<SilencedPlayerWrapper>(SilencedPlayers());

    /// <summary>Whether to decline a player's invitations automatically. Expired entries may still be in the list.</summary>
    public static bool IsSilenced(string playerId) => GetSilencedPlayersList().SilencedPlayers.TryGetValue(playerId, out var player) && player.IsStillSilenced();

    /// <summary>Silences a player. For a player who is silenced already, the time does not start again.</summary>
    public static void AddSilencedPlayerToList(SilencedPlayer silencedPlayer)
    {
        var list = GetSilencedPlayersList();
        RemoveExpiredSilencedPlayers(list);
        list.SilencedPlayers.TryAdd(silencedPlayer.PlayerId, silencedPlayer);
        SetObject(SilencedPlayers(), list);
    }

    public static void RemoveSilencedPlayerFromList(string playerId)
    {
        var list = GetSilencedPlayersList();
        list.SilencedPlayers.Remove(playerId);
        RemoveExpiredSilencedPlayers(list);
        SetObject(SilencedPlayers(), list);
    }

    public static void RemoveExpiredSilencedPlayers(SilencedPlayerWrapper wrapper)
    {
        foreach (var (id, player) in wrapper.SilencedPlayers.ToArray())
        {
            if (!player.IsStillSilenced())
                wrapper.SilencedPlayers.Remove(id);
        }
    }

    [OfPlayer("SilencedPlayersList")] private static partial string SilencedPlayers();
}
