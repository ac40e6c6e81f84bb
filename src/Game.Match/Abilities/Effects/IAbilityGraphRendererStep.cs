namespace Game.Match.Abilities;

/// <summary>Shows how far an ability of its player is.</summary>
public interface IAbilityGraphRendererStep
{
    void UpdateRendererStep(int step);
}
