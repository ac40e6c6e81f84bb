/*
 * Begins and ends a player's special, either from the server for all clients or in the local
 * process only. Start nodes collect the skill's numbers and the graph's values in one
 * SpecialProperties, then start the effect and, if the special has a name, tell the renderers.
 * They also take a hold, which the matching stop node releases; GiveBack ends the special through
 * the same End method as the stop nodes. Start and stop nodes must therefore agree on name, effect
 * and reach.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Instincts;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Abilities;

/// <summary>Tells the components that show the player's special that it begins or ends.</summary>
public abstract partial class SpecialNode(bool forAll) : SingleExecutionAbilityNode, IHoldingStep
{
    private const float MillisecondsPerSecond = 1000;

    /// <summary>
    /// Start and stop nodes build the same key because it leaves out their concrete type. A named
    /// special is known by name and reach, an unnamed one by effect and reach: effect value 3 gives
    /// 7 for all clients and 6 locally, so the two reaches never share a hold.
    /// </summary>
    HeldThing IHoldingStep.Held => SpecialName.Length > 0 ? new(SpecialName, forAll ? 1 : 0) : new(typeof(SpecialNode), (int)Effect << 1 | (forAll ? 1 : 0));

    /// <summary>Name by which renderers recognise the special. Without a name they are not told.</summary>
    [Field(Alias = "special")] public string SpecialName { get; set; } = "";

    [Field] public EffectType Effect { get; set; }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => End(abilitySystem, abilityInstance);

    protected void End(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (forAll)
            EndForAll(abilitySystem, abilityInstance);
        else
            EndHere(abilitySystem, abilityInstance);
    }

    /// <summary>Reads the skill's numbers, whatever their type.</summary>
    protected SpecialProperties Describe(IAbilityInstance abilityInstance) => new(
        SpecialName,
        Damage: (int)Read(abilityInstance, NetworkDataType.Damage, -1),
        Duration: abilityInstance.TryGetData(NetworkDataType.Duration, out float seconds) ? seconds : ReadMilliseconds(abilityInstance),
        Radius: Read(abilityInstance, NetworkDataType.Radius),
        Angle: Read(abilityInstance, NetworkDataType.Angle),
        Range: Read(abilityInstance, NetworkDataType.Range),
        PlayerNetId: abilityInstance.AbilitySystemObject.NetId,
        Height: Read(abilityInstance, NetworkDataType.Height));

    /// <summary>
    /// The end has no IsPrimal port as the start has, so the flag comes from the player's instinct
    /// at this moment.
    /// </summary>
    private SpecialProperties DescribeEnd(IAbilityInstance abilityInstance) =>
        Describe(abilityInstance) with { IsPrimal = PrimalInstinct.IsAwake(abilityInstance.AbilitySystemObject.SceneObject) };

    /// <summary>
    /// Tries float, int and short in turn, since a value is found only under the type asked for.
    /// The fallback is returned when none of them is present.
    /// </summary>
    protected static float Read(IAbilityInstance abilityInstance, NetworkDataType type, float without = 0)
    {
        if (abilityInstance.TryGetData(type, out float number))
            return number;

        if (abilityInstance.TryGetData(type, out int whole))
            return whole;

        return abilityInstance.TryGetData(type, out short small) ? small : without;
    }

    private void EndForAll(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer || !abilitySystem.Controller.Exists())
            return;

        // The effect is stopped before the name is checked, so a special that consists of an
        // effect alone also ends.
        if (Effect != EffectType.None)
            abilitySystem.Controller.NotifyEffect(Effect, 0, shouldStop: true);

        if (SpecialName.Length == 0)
            return;

        var special = DescribeEnd(abilityInstance);
        abilitySystem.Controller.Describe(special);
        abilitySystem.Controller.RpcStopSpecial(special);
    }

    private void EndHere(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsClient)
            return;

        if (abilitySystem.Controller.Exists())
            abilitySystem.Controller.StopEffect(Effect);

        if (SpecialName.Length == 0)
            return;

        var special = DescribeEnd(abilityInstance);
        foreach (var observer in abilitySystem.SceneObject.Each<ISpecial>())
            observer.StopSpecial(special);
    }

    private static float ReadMilliseconds(IAbilityInstance abilityInstance)
    {
        // Describe has already tried a float in seconds, so this normally finds an int or short:
        // 1500 becomes 1.5 seconds. A missing or negative duration stays -1 instead of becoming
        // -0.001.
        var milliseconds = Read(abilityInstance, NetworkDataType.Duration, -1);
        return milliseconds < 0 ? -1 : milliseconds / MillisecondsPerSecond;
    }
}

/// <summary>Begins a special and passes on the values of the graph.</summary>
public abstract partial class BeginSpecialNode(bool forAll) : SpecialNode(forAll)
{
    [Field] public InputDataPort<bool> IsPrimal { get; set; } = new();

    [Field] public InputDataPort<Vector3> Position { get; set; } = new();

    [Field] public InputDataPort<int> TargetNetId { get; set; } = new(-1);

    /// <summary>Radius in world units; 0 for that of the skill.</summary>
    [Field] public InputDataPort<float> Radius { get; set; } = new();

    /// <summary>
    /// Adds the values known only at the start to those of Describe. A radius port of 0 or less
    /// keeps the skill's radius, while position, target and primal flag always come from the ports.
    /// </summary>
    protected SpecialProperties DescribeStart(IAbilityInstance abilityInstance)
    {
        var special = Describe(abilityInstance);
        var radius = abilityInstance.GetData(Radius);
        return special with
        {
            Radius = radius > 0 ? radius : special.Radius,
            TravelTime = Read(abilityInstance, NetworkDataType.TravelTime),
            Speed = Read(abilityInstance, NetworkDataType.Speed),
            Position = abilityInstance.GetData(Position),
            TargetNetId = abilityInstance.GetData(TargetNetId),
            IsPrimal = abilityInstance.GetData(IsPrimal),
        };
    }
}

/// <summary>On the server, begins a special for all clients, including those that join later.</summary>
public sealed partial class StartServerSpecialNode() : BeginSpecialNode(forAll: true)
{
    [Field] public InputDataPort<int> Level { get; set; } = new();

    /// <summary>Whether no other node ends the special, so that clients that join later must not show it.</summary>
    [Field] public bool EndsItself { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer || !abilitySystem.Controller.Exists())
            return;

        // Taken before the name check, so that an unnamed special with only an effect is given
        // back too.
        abilityInstance.Hold(this, isTaken: true);
        var special = DescribeStart(abilityInstance) with { Level = abilityInstance.GetData(Level) };
        if (Effect != EffectType.None)
            abilitySystem.Controller.NotifyEffect(Effect, 0, shouldStop: false);

        if (SpecialName.Length == 0)
            return;

        abilitySystem.Controller.Describe(special);
        // Both calls carry the same description; the choice only decides whether clients that join
        // later are to show the special.
        if (EndsItself)
            abilitySystem.Controller.RpcPlaySpecial(special);
        else
            abilitySystem.Controller.RpcStartSpecial(special);
    }
}

/// <summary>On the server, ends a special for all clients.</summary>
public sealed partial class StopServerSpecialNode() : SpecialNode(forAll: true)
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        End(abilitySystem, abilityInstance);
        // Runs on clients too, where End does nothing for a special that is for all.
        abilityInstance.Hold(this, isTaken: false);
    }
}

/// <summary>On clients, begins a special in this process only.</summary>
public sealed partial class StartSpecialNode() : BeginSpecialNode(forAll: false)
{
    /// <summary>Duration in seconds.</summary>
    [Field] public InputDataPort<float> Duration { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsClient)
            return;

        // Taken only past the client check, so a server that is no client holds nothing for a
        // local special.
        abilityInstance.Hold(this, isTaken: true);
        // The port replaces the skill's own duration even when it delivers 0, unlike the radius,
        // which falls back to the skill's.
        var special = DescribeStart(abilityInstance) with { Duration = abilityInstance.GetData(Duration) };
        if (abilitySystem.Controller.Exists())
            abilitySystem.Controller.StartEffect(Effect, 0);

        if (SpecialName.Length == 0)
            return;

        foreach (var observer in abilitySystem.SceneObject.Each<ISpecial>())
            observer.StartSpecial(special);
    }
}

/// <summary>On clients, ends a special in this process only.</summary>
public sealed partial class StopSpecialNode() : SpecialNode(forAll: false)
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        End(abilitySystem, abilityInstance);
        // Releases the hold of the start node with the same key, after End has told the local
        // observers.
        abilityInstance.Hold(this, isTaken: false);
    }
}
