using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>An aura with a duration: acts on targets in the area around a point for some seconds.</summary>
/// <remarks>When the level of an aura with levels changes, the aura acts on all targets inside as if they had just entered.</remarks>
public partial class AuraNode(bool hasLevels) : EndlessAuraNode
{
    private int _ticksLeft;
    private int _ticksToWait;
    private int _lastLevel = -1;
    private int _level;
    private bool _onlyOnChange;

    public AuraNode() : this(hasLevels: false)
    {
    }

    [Field(Alias = "level")] public InputDataPort<int> AuraLevel { get; set; } = new();

    /// <summary>Search the area only when the level changes.</summary>
    [Field(Alias = "onlyOnChange")] public InputDataPort<bool> TriggerOnlyOnLevelChange { get; set; } = new();

    /// <summary>Called once for each new level, without a target.</summary>
    [Field(Alias = "onLevel")] public List<DamageDealtCallbackNode> OnLevelChangedCallback { get; set; } = [];

    /// <summary>Ticks from one search of the area to the next. The first search happens at once.</summary>
    [Field(Alias = "interval")] public int AuraUpdateTicks { get; set; } = 1;

    [Field(Alias = "seconds")] public InputDataPort<float> SecondsData { get; set; } = new();

    protected override bool ExitCondition => _ticksLeft < 1;

    protected override bool IsDue
    {
        get
        {
            if (_onlyOnChange)
                return _level != _lastLevel;

            if (_ticksLeft < 0 || --_ticksToWait > 0)
                return false;

            _ticksToWait = AuraUpdateTicks;
            return true;
        }
    }

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        if (hasLevels)
            ReadLevel(abilitySystem, abilityInstance);

        _ticksLeft--;
        base.OnTick(abilitySystem, tick, abilityInstance);
        _lastLevel = _level;
    }

    protected override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _ticksLeft = GraphTime.ToTicks(abilityInstance.GetData(SecondsData));
        _ticksToWait = 0;
        base.OnEnterPostCancelCheck(abilitySystem, abilityInstance);
    }

    private void ReadLevel(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _level = abilityInstance.GetData(AuraLevel);
        _onlyOnChange = abilityInstance.GetData(TriggerOnlyOnLevelChange);
        if (!abilitySystem.IsServer || _level == _lastLevel)
            return;

        OnLevelChangedCallback.Raise(abilityInstance, default);
        EnterAgain(abilityInstance);
    }
}

public sealed partial class MultiLevelAuraNode() : AuraNode(hasLevels: true);

/// <summary>An aura that runs to its end even if the ability is cancelled meanwhile.</summary>
public sealed partial class NonCancellableAuraNode : AuraNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => OnEnterPostCancelCheck(abilitySystem, abilityInstance);

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        var isCancelled = abilityInstance.ShouldCancel();
        if (isCancelled)
            abilityInstance.StopCancelAbility();

        base.OnTick(abilitySystem, tick, abilityInstance);
        if (isCancelled)
            abilityInstance.CancelAbility();
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => ExitCondition;
}

/// <summary>An aura that also acts on things without health, such as obstacles.</summary>
public sealed partial class AuraNodeForColliders : AuraNode
{
    [Field] public bool IsHealthControllerRequired { get; set; }

    protected override bool IsCandidate(AffectedTarget target, AbilitySystem abilitySystem) => target.IsPlayer
        ? base.IsCandidate(target, abilitySystem)
        : !Interaction.AffectPlayersOnly && (target.HasHealthController || !IsHealthControllerRequired);

    /// <summary>The aura's own table decides between allies and enemies. If it names both or neither, it excludes nobody.</summary>
    protected override bool ShouldAffect(AffectedTarget target, AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (target.PlayerController.Exists() && Interaction.AffectAllies != Interaction.AffectEnemies
            && AbilitySystemUtils.IsAlly(abilitySystem, target.PlayerController) != Interaction.AffectAllies)
            return false;

        var table = AbilitySystemUtils.ChooseTable(
            abilitySystem,
            target.PlayerController,
            Interaction,
            abilityInstance.GetData(SelfInteractionPort),
            abilityInstance.GetData(AllyInteractionPort),
            abilityInstance.GetData(EnemyInteractionPort));
        return AbilitySystemUtils.ShouldAffectInteractions(abilitySystem, target.HealthController, target.PlayerController, table, anySide: true);
    }
}
