namespace Game.Match.Inventory;

/// <summary>A special whose cooldown begins only when it ends.</summary>
public interface IDynamicSkill
{
    bool InUse();
}
