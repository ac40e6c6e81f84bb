namespace Game.Match.Players;

/// <summary>A component that hears when its player's prestige is known.</summary>
public interface IOnAddPrestige
{
    void OnAddPrestige();
}
