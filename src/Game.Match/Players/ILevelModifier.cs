namespace Game.Match.Players;

/// <summary>A component that changes the level by which its player's damage is computed.</summary>
public interface ILevelModifier
{
    float ModifyLevel(float level);
}
