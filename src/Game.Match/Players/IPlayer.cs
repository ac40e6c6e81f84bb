namespace Game.Match.Players;

/// <summary>Observes, on clients, changes of its player's profile.</summary>
public interface IPlayer
{
    void OnPlayerProfileChanged(PlayerProfile profile);
}
