using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Call to action: the special of an animal that its player hardly knows shines, and says what it does, when there is somebody to try it on.</summary>
public sealed partial class SpecialCall : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    /// <summary>Whoever has used it so often needs no more invitation.</summary>
    private const int UsesToKnow = 3;

    private const float Near = 10;
    private const float SecondsBetweenLooks = 0.25f;
    private const float SecondsBetweenWords = 14;
    private const float SecondsToRead = 3.5f;
    private const float SecondsToGrow = 0.8f;

    [Field] private Image _ring = null!;

    private SkillSlotView _slot = null!;
    private string _animal = "";
    private int _usesLeft;
    private int _lastUse;
    private double _nextLook;
    private double _nextWord;

    /// <summary>Where it stands, and not time, decides whether it works: in a bush, for one.</summary>
    private bool _needsPlace;

    protected override void Awake()
    {
        _slot = GetComponentInParent<SkillSlotView>()!;
        _ring.SceneObject.SetActive(false);
    }

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        if (now < _nextLook || MainPlayer is not { InventoryHolder: { IsLocal: true, Behaviour: var inventory }, Behaviour: var own } || !inventory.Exists() || !own.Exists())
            return;

        _nextLook = now + SecondsBetweenLooks;
        Count(own, inventory);
        var isCalling = _usesLeft > 0 && IsWorthIt(own, inventory);
        if (isCalling && now >= _nextWord && GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(_animal, 0) is var character && character.Exists() && GetComponentInParent<GameplayView>() is { } match)
        {
            _nextWord = now + SecondsBetweenWords;
            match.Refusal.Show(_slot.RectTransform, Localize(character.ActiveDesc), SecondsToRead);
        }

        if (isCalling != _ring.SceneObject.ActiveSelf)
            Shine(isCalling);
    }

    private void Count(PlayerController own, GameInventoryController inventory)
    {
        var use = inventory.GetSkillUsedId(_slot.Slot);
        var animal = own.Profile?.CharacterKey ?? "";
        if (animal != _animal)
            (_animal, _lastUse, _needsPlace, _usesLeft) = (animal, use, false, UsesToKnow - PlayerPreferences.GetUsesOfSpecial(animal));

        if (use == _lastUse || _usesLeft <= 0)
            return;

        (_lastUse, _usesLeft) = (use, _usesLeft - 1);
        PlayerPreferences.CountUseOfSpecial(animal);
    }

    private bool IsWorthIt(PlayerController own, GameInventoryController inventory)
    {
        var isReady = inventory.CanUseSkill(_slot.Slot);
        _needsPlace |= !isReady && inventory.GetCooldownTimePercentLeft(_slot.Slot) <= 0 && !inventory.IsSlotLocked(_slot.Slot) && !inventory.IsInventoryInBufferMode;

        // In the very first match the guards are there for the weapons, one after the other.
        var referee = GameCore.Instance!.RefereeHolder;
        var isFirst = referee.MatchType.IsOnboardingMatch();
        return isReady && ((_needsPlace && !isFirst) || MainPlayer!.SpawnedPlayers.Any(other => other.Exists() && other != own.SceneObject
            && Vector3.Distance(other.Transform.Position, own.Transform.Position) < Near
            && other.GetComponent<HealthController>() is { } health && !health.IsDead()
            && other.GetComponent<PlayerController>() is { } rival && !(isFirst && rival.IsGuard) && !referee.IsSameTeam(own.NetId, rival.NetId, strongOnly: false)));
    }

    private void Shine(bool isCalling)
    {
        _ring.SceneObject.SetActive(isCalling);
        Tween.Kill(_ring);
        if (!isCalling)
            return;

        _ring.RectTransform.LocalScale = Vector3.One;
        _ring.Color = Color.White;
        Tween.Sequence()
            .Append(_ring.RectTransform.TweenScale(1.45f, SecondsToGrow).Ease(Ease.OutQuad))
            .Join(_ring.TweenFade(0, SecondsToGrow))
            .Loops(-1)
            .For(_ring);
    }
}
