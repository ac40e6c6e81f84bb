using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Observes one kind of event of its player, and triggers the skills whose conditions are met.</summary>
public abstract class TriggerBehaviour<TEvent> : GameBehaviour
{
    private readonly List<Registration> _triggers = [];
    private PlayerController _playerController = null!;

    public void AddTriggerChecker(SkillProfile profile, EventTriggerChecker<TEvent> checker, Action action) =>
        _triggers.Add(new Registration(profile, checker.Copy(), action));

    protected override void AwakeCallback() => _playerController = GetComponent<PlayerController>()!;

    /// <summary>Triggers the skills that are ready and whose conditions are met.</summary>
    /// <param name="happened">The data of the event.</param>
    /// <param name="once">Whether a triggered skill is removed and does not receive further events.</param>
    protected void CheckTrigger(in TEvent happened, bool once = false)
    {
        for (var i = 0; i < _triggers.Count; i++)
        {
            var trigger = _triggers[i];
            if (!CanUse(trigger.Profile) || !trigger.Checker.ShouldTrigger(trigger.Profile, _playerController, happened))
                continue;

            trigger.Action();
            SetCooldown(trigger.Profile);
            if (once)
                _triggers.RemoveAt(i--);
        }
    }

    /// <summary>Whether the skill's cooldown is over. The stored tick is still part of it.</summary>
    private static bool CanUse(SkillProfile profile) =>
        !profile.SkillData.Has<short>(NetworkDataType.Cooldown)
        || !profile.SkillData.TryGet<int>(NetworkDataType.NextAvailableTick, out var end)
        || end < Tick;

    private static void SetCooldown(SkillProfile profile)
    {
        if (profile.SkillData.TryGet<short>(NetworkDataType.Cooldown, out var milliseconds))
            profile.SkillData.Set(Tick + ToTicks(milliseconds), NetworkDataType.NextAvailableTick);
    }

    private readonly record struct Registration(SkillProfile Profile, EventTriggerChecker<TEvent> Checker, Action Action);
}
