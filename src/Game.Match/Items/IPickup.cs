using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>An object in the arena that some players can pick up and carry away.</summary>
public interface IPickup
{
    bool IsDestroy { get; }

    /// <summary>The network id of the player who placed the object; 0 for objects of the arena.</summary>
    uint OwnerNetworkId { get; }

    /// <summary>The skill that a player gets for the object.</summary>
    SkillProfile? PickupSkillProfile { get; }
}
