using System.Numerics;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Holds the triggered skills of a player, and runs their ability graphs.</summary>
[Reusable]
public sealed partial class TriggerExecutionController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    private readonly Dictionary<TriggeredAbilitySkillObject, SkillProfile> _cachedSkills = [];

    /// <summary>For each skill, the end of the cooldown after which it was last reported as ready.</summary>
    private readonly Dictionary<TriggeredAbilitySkillObject, int> _lastSkillReadyTick = [];

    [Field] private List<TriggeredAbilitySkillObject> _triggeredSkills = [];

    private AbilitySystem? _abilitySystem;

    /// <summary>Adds a triggered skill for this match, or changes an existing one.</summary>
    /// <param name="skill">The skill.</param>
    /// <param name="attributeKey">The attribute that gives the skill.</param>
    /// <param name="attributeValue">The player's value of the attribute.</param>
    public void AddTriggeredSkill(TriggeredAbilitySkillObject skill, string attributeKey, float attributeValue)
    {
        if (!_triggeredSkills.Contains(skill))
        {
            _triggeredSkills.Add(skill);
            Initialize(skill);
        }

        if (!_cachedSkills.TryGetValue(skill, out var profile))
            return;

        if (skill.CooldownAttributeKey.Length > 0 && skill.CooldownAttributeKey == attributeKey)
            profile.SkillData.Set((short)Math.Clamp(MathF.Round(attributeValue * 1000), 0, short.MaxValue), NetworkDataType.Cooldown);

        profile.SetAttribute(attributeKey, attributeValue);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        foreach (var skill in _triggeredSkills)
        {
            if (skill.OnSkillReady.Exists() && _cachedSkills.TryGetValue(skill, out var profile) && IsNewlyReady(skill, profile.SkillData))
                Run(skill.OnSkillReady.Id, profile);
        }
    }

    protected override void AwakeCallback()
    {
        _abilitySystem = GetComponent<AbilitySystem>();
        _triggeredSkills = [.. _triggeredSkills];
        foreach (var skill in _triggeredSkills)
            Initialize(skill);
    }

    private void Initialize(TriggeredAbilitySkillObject skill)
    {
        if (skill.GetSkillProfile(SkillRarity.None) is not { } profile)
        {
            Log.Error($"Triggered Skill {skill.Name} does not have SkillRarity.None");
            return;
        }

        _cachedSkills.Add(skill, profile);
        foreach (var trigger in skill.Triggers)
            trigger.Register(SceneObject, profile, () => Run(profile.AbilityGraphId, profile));
    }

    /// <summary>Whether the skill has just become ready: once at the start of the match and once after each cooldown.</summary>
    private bool IsNewlyReady(TriggeredAbilitySkillObject skill, NetworkData data)
    {
        if (!data.Has<short>(NetworkDataType.Cooldown))
            return false;

        if (!data.TryGet<int>(NetworkDataType.NextAvailableTick, out var end))
            data.Set(0, NetworkDataType.NextAvailableTick);
        else if (Tick < end || (_lastSkillReadyTick.TryGetValue(skill, out var last) && last == end))
            return false;

        _lastSkillReadyTick[skill] = end;
        return true;
    }

    private void Run(int graphId, SkillProfile profile)
    {
        if (_abilitySystem.Exists())
            _abilitySystem.RunAbility(graphId, new SpecialGameInput(InventorySlotType.None, Tick, InputDelay: 0, Vector2.Zero), profile.SkillData, profile.Attributes, profile.TriggerData);
    }
}
