/*
 * Turns a callback of a running ability into an attack object that lives on its own. Execute finds
 * the skill in the slot named by the player's input, takes place, direction, size and wave numbers
 * from the graph's ports and the other values from the weapon data, and hands them to the new
 * object before it is spawned on the network. The callback's target plays no part: Center alone
 * decides where the attack appears.
 */
using System.Numerics;
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>On the server, spawns an attack as a networked object of its own, with the data of the running weapon.</summary>
public sealed partial class WeaponControllerSpawnNode : ConditionalExecutionCallbackNode
{
    private const int NotCounted = -1;

    [Dependency] private partial GameCore Core { get; }

    /// <summary>Template of the attack.</summary>
    [Field] public SceneObject Controller { get; set; } = null!;

    [Field] public InputDataPort<Vector3> Center { get; set; } = new();

    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    /// <summary>Number of the first wave, from 0.</summary>
    [Field] public InputDataPort<int> Wave { get; set; } = new();

    [Field] public InputDataPort<int> TotalWaves { get; set; } = new();

    [Field] public InputDataPort<Vector3> Size { get; set; } = new();

    /// <summary>
    /// Passed on in addition to the Duration in the weapon data; neither replaces the other.
    /// </summary>
    [Field(Alias = "duration")] public InputDataPort<short> DurationInTicks { get; set; } = new();

    [Field] public InputDataPort<float> Range { get; set; } = new();

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        var abilitySystem = origin.AbilitySystemObject;
        // Clients stop here, and so does an ability without player input, without an inventory or
        // with no skill in the slot.
        if (!abilitySystem.IsServer || origin.GameInput is not { } input || !abilitySystem.InventoryController.Exists()
            || abilitySystem.InventoryController.GetSkillInSlot(input.SlotType) is not { } skill)
            return;

        var center = origin.GetData(Center);
        var direction = origin.GetData(Direction).ToDirection();
        // Data carried by the ability instance goes before the skill's own, which serves only if
        // the instance has none. The rarity comes from the skill in both cases.
        var data = origin.Data ?? skill.SkillData;
        var made = Core.SceneObjectFactory.Instantiate(Controller.Name, center, Rotation.Look(direction, Vector3.UnitY))!;
        // Setup has to come before SpawnObject, so that the object already holds its values when
        // it is spawned. The template needs a component that implements ISpawnable, or this call
        // throws.
        made.GetComponent<ISpawnable>()!.Setup(new AbilitySystemWeaponProperties(
            abilitySystem.NetId,
            NotCounted,
            origin.Tick,
            center,
            direction,
            origin.GetData(Range),
            data.Get<float>(NetworkDataType.Radius),
            data.Get<short>(NetworkDataType.Damage),
            data.Get<byte>(NetworkDataType.Knockback),
            origin.GetData(DurationInTicks),
            data.Get<short>(NetworkDataType.StartDelay),
            data.Get<float>(NetworkDataType.WaveSize),
            origin.GetData(Wave),
            origin.GetData(TotalWaves),
            data.Get<short>(NetworkDataType.DelayBetweenWaves),
            data.Get<short>(NetworkDataType.Duration),
            data.Get<short>(NetworkDataType.Angle),
            origin.GetData(Size),
            skill.Rarity));
        ServerSpawnController.SpawnObject(made);
    }
}
