using System.Numerics;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Invites a player who hardly knows his animal to try its special when there is somebody to try it on.</summary>
public sealed partial class SpecialCall : SkillCall
{
    /// <summary>Whoever has used it so often needs no more invitation.</summary>
    private const int UsesToKnow = 3;

    private const float Near = 10;

    private string _animal = "";
    private int _usesLeft;
    private int _lastUse;

    /// <summary>Where it stands, and not time, decides whether it works: in a bush, for one.</summary>
    private bool _needsPlace;

    protected override string? FindReason(PlayerController own) =>
        GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(_animal, 0) is var character && character.Exists() ? Localize(character.ActiveDesc) : null;

    protected override bool IsWorthIt(PlayerController own, GameInventoryController inventory)
    {
        Count(own, inventory);
        return _usesLeft > 0 && HasUse(own, inventory);
    }

    private void Count(PlayerController own, GameInventoryController inventory)
    {
        var use = inventory.GetSkillUsedId(Slot.Slot);
        var animal = own.Profile?.CharacterKey ?? "";
        if (animal != _animal)
            (_animal, _lastUse, _needsPlace, HasSpoken, _usesLeft) = (animal, use, false, false, UsesToKnow - PlayerPreferences.GetUsesOfSpecial(animal));

        if (use == _lastUse || _usesLeft <= 0)
            return;

        (_lastUse, _usesLeft) = (use, _usesLeft - 1);
        PlayerPreferences.CountUseOfSpecial(animal);
    }

    private bool HasUse(PlayerController own, GameInventoryController inventory)
    {
        var isReady = inventory.CanUseSkill(Slot.Slot);
        _needsPlace |= !isReady && inventory.GetCooldownTimePercentLeft(Slot.Slot) <= 0 && !inventory.IsSlotLocked(Slot.Slot) && !inventory.IsInventoryInBufferMode;

        // In the very first match the guards are there for the weapons, one after the other.
        var referee = GameCore.Instance!.RefereeHolder;
        var isFirst = referee.MatchType.IsOnboardingMatch();
        return isReady && ((_needsPlace && !isFirst) || MainPlayer!.SpawnedPlayers.Any(other => other.Exists() && other != own.SceneObject
            && Vector3.Distance(other.Transform.Position, own.Transform.Position) < Near
            && other.GetComponent<HealthController>() is { } health && !health.IsDead()
            && other.GetComponent<PlayerController>() is { } rival && !(isFirst && rival.IsGuard) && !referee.IsSameTeam(own.NetId, rival.NetId, strongOnly: false)));
    }
}
