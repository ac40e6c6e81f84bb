/*
 * Runs the tutorial step in which the player collects weapons until all three weapon slots are
 * filled. Start hides the heal and consumable buttons and listens to the move joystick, whose
 * callbacks only set a flag. FixedUpdate reads that flag in each tick, measures how long the stick
 * has been left alone and brings up a hint on walking. OnFinish removes the pointers and
 * subscriptions that Start made.
 */
using Engine.Input;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Waits until the player has picked up three weapons, and shows how to walk if the player does not.</summary>
public sealed partial class OnboardingWaitPlayerCatchAllWeaponsStep : OnboardingTutorialStep
{
    [Dependency] private static partial InputState Input { get; }

    private const float DragDistance = 150;

    /// <summary>Position of the keys relative to the player's animal, in design units.</summary>
    private static readonly System.Numerics.Vector2 KeysOffset = new(0, -210);

    /// <summary>
    /// Counts from the end of the initial delay, or from the last tick with the stick held if that
    /// is later. With 3 here and an initial delay of 2, an untouched stick brings the hint about 5
    /// seconds after the start.
    /// </summary>
    [Field] private float _durationInSecondsToShowPointerHelper;

    /// <summary>Time until the arrows appear. Until then, the player's animal floats down in front of the weapons.</summary>
    [Field] private float _initialDelayToShowPointerHelper = 2;

    private DropPointers _weaponsPointersView = null!;
    private PointerView _joystickPointerView = null!;
    private float _timeWithoutMove;
    private float _initialDelay;
    private bool _isDragging;

    private static IEnumerable<DroppableController> Weapons => Runtime.Current.Scenes.FindAll<DroppableController>();

    private FloatingJoystick Stick => Match.View.MoveJoystick;

    public override void Start()
    {
        base.Start();
        _joystickPointerView = PointerView.Create(Match.View.SceneObject);
        _joystickPointerView.Hide();
        Stick.OnPointerDownCallback += Drag;
        Stick.OnPointerDragCallback += Drag;
        Stick.OnPointerUpCallback += LetGo;
        Match.View.FirstConsumableButton.SetActive(false);
        Match.View.SecondConsumableButton.SetActive(false);
        Match.View.HealButton.SetActive(false);
        _weaponsPointersView = new DropPointers(Match.View);
    }

    public override void FixedUpdate()
    {
        // Until the delay has passed, the check for full slots does not run either, so the step
        // cannot finish earlier.
        _initialDelay += TickTime;
        if (_initialDelay <= _initialDelayToShowPointerHelper)
            return;

        _weaponsPointersView.PointAt(Weapons);
        if (Match.Inventory.HasSkillInSlot(InventorySlotType.FirstWeapon) && Match.Inventory.HasSkillInSlot(InventorySlotType.SecondWeapon) && Match.Inventory.HasSkillInSlot(InventorySlotType.ThirdWeapon))
        {
            Finished();
            return;
        }

        if (_isDragging)
        {
            _timeWithoutMove = 0;
            _joystickPointerView.Hide();
            return;
        }

        _timeWithoutMove += TickTime;
        // The time stays above the limit until the stick is touched, so without IsShown the hint
        // would start over in each tick.
        if (_timeWithoutMove >= _durationInSecondsToShowPointerHelper && !_joystickPointerView.IsShown)
            _joystickPointerView.Explain(ShowHowToWalk);
    }

    public override void OnFinish()
    {
        _joystickPointerView.SceneObject.Destroy();
        _weaponsPointersView.PointAt([]);
        // The stick belongs to the match view, and would go on calling this step if the handlers
        // stayed.
        Stick.OnPointerDownCallback -= Drag;
        Stick.OnPointerDragCallback -= Drag;
        Stick.OnPointerUpCallback -= LetGo;
    }

    private void ShowHowToWalk()
    {
        if (Input.IsTouchUsed)
        {
            _joystickPointerView.FollowUIPosition(Stick.Background);
            _joystickPointerView.AnimateDragMove(new PointerMotion(DragDistance, PointerDirection.Top) { Knob = Stick.Handle });
        }
        else
        {
            _joystickPointerView.FollowWorldPosition(Player.Transform, Match.WorldCamera);
            _joystickPointerView.AnimateKeys(Stick.GetComponent<ControlBinding>()!, KeysOffset);
        }
    }

    /// <summary>
    /// Pressing is enough: a finger that rests on the stick holds the hint back until LetGo.
    /// </summary>
    private void Drag() => _isDragging = true;

    private void LetGo() => _isDragging = false;
}
