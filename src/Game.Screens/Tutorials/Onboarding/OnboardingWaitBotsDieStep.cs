using System.Numerics;
using Engine.Input;
using Engine.Navigation;
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tutorials;
using Game.Match.Weapons;
using Game.Platform.Texts;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Waits until the player has beaten all opponents, and explains one weapon after the other when the player comes near them.</summary>
public sealed partial class OnboardingWaitBotsDieStep : OnboardingTutorialStep
{
    [Dependency] private static partial InputState Input { get; }
    [Dependency] private static partial NavigationSystem Navigation { get; }

    private const float RingSize = 1.3f;
    private const float DragDistance = 100;
    private const float FarthestFromWay = 1;

    /// <summary>Share of the player's health below which a med-kit appears nearby, from 0 to 1.</summary>
    private const float LowHealth = 0.25f;

    /// <summary>The number of hurried shots after which the next weapon is explained anyway.</summary>
    private const int MostHurriedShots = 3;

    private static readonly Vector2 KeysOffset = new(0, -210);
    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    /// <summary>Whether the opponents are guards instead of bots.</summary>
    [Field] private bool _isGuard;

    [Field] private bool _shouldShowWeaponHint;
    [Field] private float _distanceToShowHint;
    [Field] private float _delayBetweenHints = 0.5f;

    /// <summary>The lion's texts for the weapons.</summary>
    [Field] private List<WeaponHint> _texts = [];

    private readonly NavigationPath _path = new();
    private PointerView _pointerView = null!;
    private WayPointer _way = null!;
    private int _slotHint;
    private bool _isShowingHint;
    private float _delayBetweenHintsCount;
    private bool _startedToShowHints;
    private bool _isAiming;
    private float _aimed;
    private int _hurriedShots;
    private bool _isShotCounted;

    /// <summary>Key of the text for weapons that get more precise the longer the player aims.</summary>
    [Field, TextKey] public string HeldText { get; private set; } = "";

    private IReadOnlyList<WeaponJoystick> Joysticks => Match.View.WeaponJoysticks;

    private IReadOnlyList<SceneObject> Enemies => _isGuard ? Match.Referee.PlayersCollection.GuardsInGame : Match.Referee.PlayersCollection.BotsInGame;

    private SceneObject? Closest => Enemies.Where(static enemy => enemy.Exists() && enemy.GetComponent<HealthController>()?.IsDead() == false).MinBy(GetDistance);

    /// <summary>Whether the weapon that is being explained gets more precise the longer the player aims.</summary>
    private bool IsHeld => Match.Inventory.GetSkillInSlot(Slots[_slotHint])?.SkillAimType.WantsPatience() == true;

    private bool IsNear => Enemies.Any(enemy => enemy.Exists() && GetDistance(enemy) <= _distanceToShowHint);

    public override void Start()
    {
        base.Start();
        _pointerView = PointerView.Create(Match.View.SceneObject);
        _pointerView.Hide();
        _way = new WayPointer(Match.View);
        _delayBetweenHintsCount = _delayBetweenHints;
    }

    public override void FixedUpdate()
    {
        if (Enemies.All(static enemy => !enemy.Exists() || enemy.GetComponent<HealthController>() is not { } health || health.IsDead()))
        {
            Finished();
            return;
        }

        if (GameCore.Tick % GameConstants.TicksPerSecond == 0)
            KeepTogether();

        if (Match.View.HealButton.ActiveSelf && Match.Health.CurrentHealthPercent < LowHealth)
            OfferMedKit();

        var closest = Closest;
        _way.LeadTo(closest.Exists() ? closest.Transform.Position : null);
        _delayBetweenHintsCount += TickTime;
        Watch(Player.GetComponent<AimDynamicController>().Exists());
        if (_delayBetweenHintsCount < _delayBetweenHints)
            return;

        if (_shouldShowWeaponHint && _slotHint < Slots.Length)
            Hint(IsNear, Match.Inventory.CanUseSkill(Slots[_slotHint]));
        else
            _pointerView.Hide();
    }

    public override void OnFinish()
    {
        _pointerView.SceneObject.Destroy();
        _way.Dispose();
    }

    /// <summary>Brings fighters back who were thrown to a place that others cannot reach, such as behind a hedge.</summary>
    private void KeepTogether()
    {
        var place = Match.Places.GetPositions(OnboardingPosition.Type.Lion)[0].Position;
        foreach (var fighter in Enemies.Append(Player).ToArray())
        {
            if (fighter.Exists() && !CanMeet(place, fighter.Transform.Position))
                fighter.GetComponent<MovementController>()?.SyncWarp(place);
        }
    }

    /// <summary>Whether there is a way between two places. It starts from the nearest walkable point, since a fighter may stand close to a wall.</summary>
    private bool CanMeet(Vector3 place, Vector3 fighter) => PhysicsHelper.GetRandomPointInNavMesh(fighter, out var way, FarthestFromWay) && Navigation.Mesh.FindPath(place, way, _path);

    private float GetDistance(SceneObject enemy) => Vector3.Distance(enemy.Transform.Position, Player.Transform.Position);

    private void Hint(bool isNear, bool isReady)
    {
        _isShotCounted &= !isReady;
        _startedToShowHints |= isNear && !IsShowingMasterDialog;
        if (!_startedToShowHints)
            return;

        if (isNear && !isReady)
        {
            GoOn();
        }
        else if (Joysticks[_slotHint].IsPointerDown && isReady)
        {
            StopPointing();
        }
        else if (!isNear)
        {
            CloseDialog();
            StopPointing();
        }
        else if (isReady && !_isShowingHint)
        {
            ShowHint();
        }
    }

    /// <summary>Measures how long the last shot was aimed, in the time of <see cref="OnboardingTutorialStep.TickTime"/>.</summary>
    private void Watch(bool isAiming)
    {
        _aimed = isAiming ? (_isAiming ? _aimed : 0) + TickTime : _aimed;
        _isAiming = isAiming;
    }

    /// <summary>Goes on to the next weapon after the player has used the present one.</summary>
    private void GoOn()
    {
        StopPointing();

        // After a shot that was aimed too briefly, the same weapon is explained again once it has reloaded.
        if (IsHeld && _aimed < SkillAimTypeExtension.ShortestAim && _hurriedShots < MostHurriedShots)
        {
            _hurriedShots += _isShotCounted ? 0 : 1;
            _isShotCounted = true;
            return;
        }

        if (++_slotHint == Slots.Length)
            CloseDialog();
        else
            _delayBetweenHintsCount = 0;
    }

    private void StopPointing()
    {
        _pointerView.Hide();
        _isShowingHint = false;
    }

    private void ShowHint()
    {
        if (IsHeld && HeldText.Length > 0)
            Say(HeldText);
        else if (_slotHint < _texts.Count)
            Say(_texts[_slotHint].Text);
        else
            CloseDialog();

        _isShowingHint = true;
        _pointerView.Explain(PointAtWeapon);
    }

    private void PointAtWeapon()
    {
        var isHeld = IsHeld;
        if (!Input.IsTouchUsed)
        {
            _pointerView.FollowWorldPosition(Player.Transform, Match.WorldCamera);
            _pointerView.AnimateKeys(Joysticks[_slotHint].GetComponent<ControlBinding>()!, KeysOffset, isHeld);
            return;
        }

        _pointerView.FollowUIPosition(Joysticks[_slotHint].Transform);

        // A tap shoots at the nearest opponent by itself. Every second weapon shows how to aim by dragging.
        if (isHeld || _slotHint % 2 == 0)
            _pointerView.AnimateDragMove(new PointerMotion(DragDistance, PointerDirection.Top) { LeftHand = false, Knob = Joysticks[_slotHint].Handle });
        else
            _pointerView.AnimatePointerClick(RingSize);
    }

    public sealed partial class WeaponHint : IContentRecord
    {
        [Field, TextKey] public string Text { get; private set; } = "";
    }
}
