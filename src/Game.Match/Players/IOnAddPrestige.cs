namespace Game.Match.Players;

/// <summary>A component that is notified when its player's prestige is known.</summary>
public interface IOnAddPrestige
{
    void OnAddPrestige();
}
