namespace Game.Match.Players;

/// <summary>Hears, on clients, that its player's profile has changed.</summary>
public interface IPlayer
{
    void OnPlayerProfileChanged(PlayerProfile profile);
}
