using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Cheats;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Game.Platform.Reporting;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Tutorials;
using Game.Screens.Widgets;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Hud;

/// <summary>The view of a running match: sticks, weapons, the player's health, and the camera that follows the player.</summary>
public sealed partial class GameplayView : CanvasView
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial SoundBankListLoader Sounds { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MatchExit? Exit { get; }
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private static partial Screens Screens { get; }
    [Dependency] private partial DebugOptionsCheats Cheats { get; }

    /// <summary>Height of an animal's body in world units, at which the mouse aims.</summary>
    private const float BodyHeight = 0.6f;

    [Field] public GameplayCameraController CameraController { get; private set; } = null!;
    [Field] public FloatingJoystick MoveJoystick { get; private set; } = null!;
    [Field] private WeaponJoystick[] _weaponJoysticks = [];
    [Field] private ControlBinding[] _aimBindings = [];
    [Field] private RectTransform _healthPanel = null!;
    [Field] private Slider _health = null!;
    [Field] public TopBarGameInfo TopBar { get; private set; } = null!;
    [Field] public AnnouncementsView Announcements { get; private set; } = null!;
    [Field] public ControlNote Note { get; private set; } = null!;
    [Field] public MatchLessons Lessons { get; private set; } = null!;
    [Field] public KillFeed Feed { get; private set; } = null!;
    [Field] public ConnectionWarning Connection { get; private set; } = null!;

    // Tutorial matches hide these, or show them later.
    [Field] public SceneObject HealButton { get; private set; } = null!;
    [Field] public SceneObject FirstConsumableButton { get; private set; } = null!;
    [Field] public SceneObject SecondConsumableButton { get; private set; } = null!;
    [Field] public SceneObject StickerJoystick { get; private set; } = null!;
    [Field] public SceneObject MiniMapContainer { get; private set; } = null!;
    [Field] public SceneObject ScrollerView { get; private set; } = null!;
    [Field] public SceneObject BattleStartText { get; private set; } = null!;
    [Field] private SceneObject _weapons = null!;

    /// <summary>Elements that are only visible while the player is alive.</summary>
    [Field] private SceneObject[] _gameControls = [];

    /// <summary>Elements that are hidden after the end of the match.</summary>
    [Field] private SceneObject[] _gameNews = [];

    /// <summary>Draws the names above the animals.</summary>
    [Field] private Camera _names = null!;

    /// <summary>The control for animals with four weapons.</summary>
    [Field] private SceneObject _fourthWeapon = null!;

    /// <summary>Leaves the match. Hidden in matches that the player has to finish.</summary>
    [Field] private SceneObject _closeButton = null!;

    private (int Health, int MaxHealth, int Level) _shownHealth = (-1, -1, 0);
    private bool _wasMoving;

    /// <summary>The question whether to leave. It closes when the player dies or the match ends, since its text is no longer true then.</summary>
    private GenericPopupViewController? _question;

    /// <summary>The present phase of the match for the player, which determines the visible elements.</summary>
    public HudLayout Layout
    {
        get;
        set
        {
            field = value;
            Exit?.See(value);
            foreach (var control in _gameControls)
                control.SetActive(value == HudLayout.Playing);
            foreach (var news in _gameNews)
                news.SetActive(value != HudLayout.Over);

            // Names would show through the card after a death, and in the picture of the winners.
            _names.Enabled = value is HudLayout.Playing or HudLayout.Watching;
            if (value is HudLayout.Playing or HudLayout.Watching)
            {
                Announcements.Enable();
                TopBar.EnableBar();
                if (value == HudLayout.Watching)
                    TopBar.HideOwnSuccess();
            }
            else
            {
                Announcements.Disable();
                TopBar.DisableBar(force: false);
            }

            if (value != HudLayout.Playing)
                WithdrawQuestion();

            if (value != HudLayout.Playing && MainPlayer != null)
            {
                MainPlayer.InputHolder.StopMoveInput();
                MainPlayer.InputHolder.AddStopAimingInput(InventorySlotType.None, cancelled: true);
            }
        }
    }

    public IReadOnlyList<WeaponJoystick> WeaponJoysticks => _weaponJoysticks;

    /// <summary>Whether the player has to finish the match, because a tutorial match that is left has to be repeated.</summary>
    private bool IsObligatory => Core.Exists() && GameCore.Enabled && Core.RefereeHolder.MatchType is MatchType.TutorialOnboarding or MatchType.TutorialMatch;

    /// <summary>Whether the player can win trophies, gold and chests in this match.</summary>
    public bool BringsPrizes => Core.Exists() && GameCore.Enabled && !Core.RefereeHolder.MatchType.IsLocalMatch() && Exit is not { IsGuest: true };

    /// <summary>The direction in which the player aims; none without an aim.</summary>
    public Vector2? Aim
    {
        get
        {
            foreach (var stick in _weaponJoysticks)
            {
                if (stick.IsDragging && !stick.IsCancelling())
                    return stick.DirectionNormalized;
            }

            return null;
        }
    }

    /// <summary>Shows or hides the sticks and weapons.</summary>
    public void ShowControls(bool areShown)
    {
        MoveJoystick.SceneObject.SetActive(areShown);
        _weapons.SetActive(areShown);
    }

    /// <summary>Cancels all aims without a shot.</summary>
    public void LetGoOfAims()
    {
        foreach (var stick in GetComponentsInChildren<WeaponJoystick>().Where(static stick => stick.IsPointerDown))
            stick.ForceSetPointerUp();
    }

    public void ShowHealth(int health, int maxHealth, int level)
    {
        if (_shownHealth == (health, maxHealth, level))
            return;

        _shownHealth = (health, maxHealth, level);
        _healthPanel.SceneObject.SetActive(true);
        _health.Value = maxHealth > 0 ? health / (float)maxHealth : 0;
        _health.GetComponentInChildren<Text>()!.Value = ValueTexts.Write(CharacterObject.GetShownHealth(health, level), format: null);
    }

    /// <summary>
    /// The highest depth of all canvases in the match. The map and the lobby have their own, and popups have to cover them as well.
    /// </summary>
    public override float GetDepth() => Transform.Root.GetComponentsInChildren<Camera>(includeInactive: true).Max(static camera => camera.Depth);

    /// <summary>Asks the player to confirm, because a running match cannot be rejoined after leaving it.</summary>
    [Handler]
    public async Task AskToLeave()
    {
        // A winner has nothing to lose any more, but sees the button until the winners come.
        if (Exit is { Result.Value: not null })
        {
            Exit.Leave();
            return;
        }

        var consequence = Localize(GameCore.IsServer ? "leave_match_ends" : "leave_match_goes_on");
        var isLeaving = await Screens.Ask(
            "leave_match", BringsPrizes ? Localize("leave_match_forfeits", consequence) : consequence,
            yes: new("leave_match_yes", PrimaryButtonType.Red), no: new("leave_match_no", PrimaryButtonType.Green), setup: popup => _question = popup);
        _question = null;
        if (isLeaving)
            Exit?.Leave();
    }

    private void WithdrawQuestion()
    {
        var question = _question;
        _question = null;
        question?.DismissViewController(static left => left.Destroy());
    }

    protected override void Awake()
    {
        Crossing.To(this);
        _closeButton.SetActive(Exit != null && !IsObligatory);
        _ = new Reaction<bool>(this, () => Cheats.NoGameUI, Hide);

        // The last match has left the music of its winners switched on.
        SoundsManager.SetSwitch("tdm_music", "match_start");
        PlaySounds().Forget();
    }

    private void Hide(bool isHidden)
    {
        if (isHidden || GetComponent<CanvasGroup>().Exists())
            SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = isHidden ? 0 : 1;
    }

    /// <summary>Registers this view as the present screen, so that popups open on top of it.</summary>
    protected override void Start()
    {
        Analytics.StartRecording();
        Wireframe.PresentGameplay(new GameplayViewController(this));
    }

    protected override void OnDestroy()
    {
        // Ends only its own music, since the next screen may already play another one.
        SoundsManager.EndMusic(SoundType.MusicGameplayStart);
        SoundsManager.EndMusic(SoundType.MusicTdmStart);
        Analytics.StopRecordingAndSendEvents();
        base.OnDestroy();
    }

    protected override void Update()
    {
        if (Layout != HudLayout.Playing)
            return;

        var direction = MoveJoystick.Direction;
        if (direction != Vector2.Zero)
            CameraController.InputMove(direction);

        AimFromPlayer();
        if (MainPlayer == null)
            return;

        Move(direction);
        ShowHealth();
        var inventory = MainPlayer.InventoryHolder.Behaviour;
        _fourthWeapon.SetActive(inventory.Exists() && inventory.FourthWeaponBehaviour.Exists());
    }

    private void Move(Vector2 direction)
    {
        if (direction != Vector2.Zero && !_wasMoving)
            LeaveSpecial();

        if (direction != Vector2.Zero)
            MainPlayer!.InputHolder.MoveInput(direction);
        else if (_wasMoving)
            MainPlayer!.InputHolder.StopMoveInput();

        _wasMoving = direction != Vector2.Zero;
    }

    /// <summary>Cancels a special that ends when its player starts to move.</summary>
    private void LeaveSpecial()
    {
        const InventorySlotType slot = InventorySlotType.Special;
        var inventory = MainPlayer!.InventoryHolder.Behaviour;
        if (inventory.Exists() && inventory.GetSkillInSlot(slot) is { } special && inventory.CanCancelSkillInSlotByStartMoving(slot) && !inventory.CanUseSkill(slot)
            && inventory.GetComponent<MovementController>() is { } movement && !movement.IsLockedBesidesOrigin(LockOriginExtension.ToLock(special.SubCategory)))
            MainPlayer.InputHolder.WalkOutOfSpecial();
    }

    private void ShowHealth()
    {
        var player = MainPlayer!.Behaviour;
        if (player.Exists() && player.TryGetComponent<HealthController>(out var health))
            ShowHealth(health.CurrentHealth, health.MaxHealth, player.Profile?.CharacterLevel ?? 0);
    }

    /// <summary>
    /// Aims with the mouse at a place on the ground, from the player's animal.
    /// A direction on the screen would be wrong, because the camera is tilted.
    /// </summary>
    private void AimFromPlayer()
    {
        if (!CameraController.MainPlayerTransform.Exists() || !CameraController.TryGetComponent<Camera>(out var camera))
            return;

        var player = CameraController.PlayerPosition + new Vector3(0, BodyHeight, 0);
        var sight = camera.ScreenPointToRay(Input.MousePosition);
        if (!sight.Meets(new Plane(Vector3.UnitY, -player.Y), out var distance))
            return;

        var way = (sight.At(distance) - player).ToVector2();
        foreach (var binding in _aimBindings)
            binding.MouseAim = way;
    }

    private async Task PlaySounds()
    {
        await Sounds.LoadSoundBanks();
        if (!this.Exists())
            return;

        // Started after loading, because sound banks may arrive after the beginning of the match.
        if (Core is { CurrentRuleset: RulesetDataTDM })
            SoundsManager.PlayMusic(SoundType.MusicTdmStart, SoundType.MusicTdmStop);
        else
            SoundsManager.PlayMusic(SoundType.MusicGameplayStart, SoundType.MusicGameplayStop);
    }
}
