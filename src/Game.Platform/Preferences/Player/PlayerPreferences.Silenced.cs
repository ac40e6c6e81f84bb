namespace Game.Platform.Preferences;

/// <summary>Players whose invitations stay unseen for a while.</summary>
public static partial class PlayerPreferences
{
    public static SilencedPlayerWrapper GetSilencedPlayersList() => GetObject<SilencedPlayerWrapper>(SilencedPlayers());

    /// <summary>What he wants is declined without asking. Who was silenced longer ago may still be on the list.</summary>
    public static bool IsSilenced(string playerId) => GetSilencedPlayersList().SilencedPlayers.TryGetValue(playerId, out var player) && player.IsStillSilenced();

    /// <summary>Silences a player, whose time does not begin anew when he was silenced before.</summary>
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
