using Game.Match.Core;

namespace Game.Match.Health;

/// <summary>The buffs and debuffs of a player.</summary>
public abstract class StatusSystem : GameNetworkBehaviour
{
    /// <summary>The player's current value; its default when nothing has changed it.</summary>
    public abstract float GetValue(StatusValue statusValue);
}
