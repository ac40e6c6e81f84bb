using System.Numerics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Highlights the special for a player who has hardly used it, while it would have a target.</summary>
public sealed partial class SpecialCall : SkillCall
{
    /// <summary>The number of uses after which the player knows the special.</summary>
    private const int UsesToKnow = 3;

    /// <summary>World units within which an opponent starts the call, and beyond which it ends. If both were the same, the ring would flash up at the edge.</summary>
    private const float NearDistance = 10, FarDistance = 13;

    private int _usesLeft;
    private int _lastUse;

    /// <summary>The key of the player's animal.</summary>
    public string Animal { get; private set; } = "";

    /// <summary>Whether the player hardly knows the special and it would help now, or as soon as the animal is in a bush that it needs.</summary>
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

        // For a healthy player, the special would only give up the cover of the bush.
        if (skill.NeedsBush())
            return WouldHeal(own, skill);

        // The guards of the very first match do not count: there the player tries the weapons one after the other.
        var referee = GameCore.Instance!.RefereeHolder;
        var isFirst = referee.MatchType.IsOnboardingMatch();
        var reach = IsCalling ? FarDistance : NearDistance;
        return MainPlayer!.SpawnedPlayers.Any(other => other.Exists() && other != own.SceneObject
            && Vector3.Distance(other.Transform.Position, own.Transform.Position) < reach
            && other.GetComponent<HealthController>() is { } health && !health.IsDead()
            && other.GetComponent<PlayerController>() is { } rival && !(isFirst && rival.IsGuard) && !referee.IsSameTeam(own.NetId, rival.NetId, strongOnly: false));
    }
}
