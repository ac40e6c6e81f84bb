namespace Game.Match.Players;

/// <summary>A component that changes the level that its player counts as.</summary>
public interface ILevelModifier
{
    float ModifyLevel(float level);
}
