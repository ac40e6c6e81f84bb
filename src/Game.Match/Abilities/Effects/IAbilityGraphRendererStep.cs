namespace Game.Match.Abilities;

/// <summary>Shows the progress of a player's ability.</summary>
public interface IAbilityGraphRendererStep
{
    void UpdateRendererStep(int step);
}
