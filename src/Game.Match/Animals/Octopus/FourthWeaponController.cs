using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Gives the animal a fourth weapon slot with its own weapon.</summary>
public sealed partial class FourthWeaponController : GameNetworkBehaviour
{
    [Field] private BaseSkillBehaviour _fourthWeaponBehaviour = null!;

    protected override void StartCallback()
    {
        if (GetComponent<GameInventoryController>() is { } inventory)
            inventory.AddFourthWeapon(_fourthWeaponBehaviour);
    }
}
