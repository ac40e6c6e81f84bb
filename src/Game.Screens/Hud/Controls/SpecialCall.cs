using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Invites a player who hardly knows his animal to try its special when there is somebody to try it on.</summary>
public sealed partial class SpecialCall : SkillCall
{
    /// <summary>Whoever has used it so often needs no more invitation.</summary>
    private const int UsesToKnow = 3;

    private const float Near = 10;

    private int _usesLeft;
    private int _lastUse;

    /// <summary>The key of the player's animal.</summary>
    public string Animal { get; private set; } = "";

    /// <summary>The player hardly knows the special, which would help him, now or as soon as he went where it works.</summary>
    public bool IsWorthKnowing { get; private set; }

    protected override bool IsWorthIt(PlayerController own, GameInventoryController inventory)
    {
        Count(own, inventory);
        var isCalling = _usesLeft > 0 && HasUse(own, inventory);
        IsWorthKnowing = isCalling || (_usesLeft > 0 && inventory.LacksBush(Slot.Slot) && WouldHeal(own, inventory.GetSkillInSlot(Slot.Slot)!));
        return isCalling;
    }

    private void Count(PlayerController own, GameInventoryController inventory)
    {
        var use = inventory.GetSkillUsedId(Slot.Slot);
        var animal = own.Profile?.CharacterKey ?? "";
        if (animal != Animal)
            (Animal, _lastUse, _usesLeft) = (animal, use, UsesToKnow - PlayerPreferences.GetUsesOfSpecial(animal));

        if (use == _lastUse || _usesLeft <= 0)
            return;

        (_lastUse, _usesLeft) = (use, _usesLeft - 1);
        PlayerPreferences.CountUseOfSpecial(animal);
    }

    private static bool WouldHeal(PlayerController own, SkillProfile skill) =>
        own.GetComponent<HealthController>() is { } health && !health.IsDead() && health.MaxHealth - health.CurrentHealth >= skill.SkillData.Get<short>(NetworkDataType.Heal);

    private bool HasUse(PlayerController own, GameInventoryController inventory)
    {
        if (!inventory.CanUseSkill(Slot.Slot) || inventory.GetSkillInSlot(Slot.Slot) is not { } skill)
            return false;

        // Who is well would only lose the bush that hides him.
        if (skill.NeedsBush())
            return WouldHeal(own, skill);

        // In the very first match the guards are there for the weapons, one after the other.
        var referee = GameCore.Instance!.RefereeHolder;
        var isFirst = referee.MatchType.IsOnboardingMatch();
        return MainPlayer!.SpawnedPlayers.Any(other => other.Exists() && other != own.SceneObject
            && Vector3.Distance(other.Transform.Position, own.Transform.Position) < Near
            && other.GetComponent<HealthController>() is { } health && !health.IsDead()
            && other.GetComponent<PlayerController>() is { } rival && !(isFirst && rival.IsGuard) && !referee.IsSameTeam(own.NetId, rival.NetId, strongOnly: false));
    }
}
