using Game.Match.Skills;

namespace Game.Match.Items;

/// <summary>A thing in the arena that some can take up and carry away.</summary>
public interface IPickup
{
    bool IsDestroy { get; }

    /// <summary>The network id of who has put it there; 0 for the arena's own.</summary>
    uint OwnerNetworkId { get; }

    /// <summary>What it is in the pocket.</summary>
    SkillProfile? PickupSkillProfile { get; }
}
