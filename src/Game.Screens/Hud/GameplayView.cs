using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Cameras;
using Game.Match.Cheats;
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

/// <summary>What a player plays a match with: sticks, weapons, his health, and the camera that follows him.</summary>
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

    /// <summary>Whoever points at an animal points at its body.</summary>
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

    // What matches in which players learn the game leave out, or bring in later.
    [Field] public SceneObject HealButton { get; private set; } = null!;
    [Field] public SceneObject FirstConsumableButton { get; private set; } = null!;
    [Field] public SceneObject SecondConsumableButton { get; private set; } = null!;
    [Field] public SceneObject StickerJoystick { get; private set; } = null!;
    [Field] public SceneObject MiniMapContainer { get; private set; } = null!;
    [Field] public SceneObject ScrollerView { get; private set; } = null!;
    [Field] public SceneObject BattleStartText { get; private set; } = null!;
    [Field] private SceneObject _weapons = null!;

    /// <summary>What only those need who play.</summary>
    [Field] private SceneObject[] _gameControls = [];

    /// <summary>What nobody needs once it is over.</summary>
    [Field] private SceneObject[] _gameNews = [];

    /// <summary>Shows what is written above the animals.</summary>
    [Field] private Camera _names = null!;

    /// <summary>For animals that carry four weapons.</summary>
    [Field] private SceneObject _fourthWeapon = null!;

    /// <summary>Ends a match that nobody else needs.</summary>
    [Field] private SceneObject _closeButton = null!;

    private (int Health, int MaxHealth, int Level) _shownHealth = (-1, -1, 0);
    private bool _wasMoving;

    /// <summary>Decides what is shown.</summary>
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

            // Names would look out from behind a card, or stand in the winners' picture.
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

            if (value != HudLayout.Playing && MainPlayer != null)
            {
                MainPlayer.InputHolder.StopMoveInput();
                MainPlayer.InputHolder.AddStopAimingInput(InventorySlotType.None, cancelled: true);
            }
        }
    }

    public IReadOnlyList<WeaponJoystick> WeaponJoysticks => _weaponJoysticks;

    /// <summary>Who leaves the first matches halfway has to begin them again.</summary>
    private bool IsObligatory => Core.Exists() && GameCore.Enabled && Core.RefereeHolder.MatchType is MatchType.TutorialOnboarding or MatchType.TutorialMatch;

    /// <summary>The direction in which the player aims; none while he does not.</summary>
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

    /// <summary>Sticks and weapons come and go together.</summary>
    public void ShowControls(bool areShown)
    {
        MoveJoystick.SceneObject.SetActive(areShown);
        _weapons.SetActive(areShown);
    }

    /// <summary>Ends every aim without a shot.</summary>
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

    /// <summary>The map and the lobby have canvases of their own; what comes up lies over these as well.</summary>
    public override float GetDepth() => Transform.Root.GetComponentsInChildren<Camera>(includeInactive: true).Max(static camera => camera.Depth);

    /// <summary>A running match is over for whoever leaves it, so one press does not suffice.</summary>
    [Handler]
    public async Task AskToLeave()
    {
        if (await Screens.Ask("leave_match", "leave_match_question", yes: new("leave_match_yes", PrimaryButtonType.Red), no: new("leave_match_no", PrimaryButtonType.Green)))
            Exit?.Leave();
    }

    protected override void Awake()
    {
        Crossing.To(this);
        _closeButton.SetActive(Exit != null && !IsObligatory);
        if (Cheats.NoGameUI)
            SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = 0;

        PlaySounds().Forget();
    }

    /// <summary>What comes up during the match lies on it from here on.</summary>
    protected override void Start()
    {
        Analytics.StartRecording();
        Wireframe.PresentGameplay(new GameplayViewController(this));
    }

    protected override void OnDestroy()
    {
        // The screen that follows may have begun its own music already.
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

    /// <summary>Some specials last until their player walks on.</summary>
    private void LeaveSpecial()
    {
        const InventorySlotType slot = InventorySlotType.Special;
        var inventory = MainPlayer!.InventoryHolder.Behaviour;
        if (inventory.Exists() && inventory.GetSkillInSlot(slot) is { } special && inventory.CanCancelSkillInSlotByStartMoving(slot) && !inventory.CanUseSkill(slot)
            && inventory.GetComponent<MovementController>() is { } movement && !movement.IsLockedBesidesOrigin(LockOriginExtension.ToLock(special.SubCategory)))
            MainPlayer.InputHolder.SpecialCanceled();
    }

    private void ShowHealth()
    {
        var player = MainPlayer!.Behaviour;
        if (player.Exists() && player.TryGetComponent<HealthController>(out var health))
            ShowHealth(health.CurrentHealth, health.MaxHealth, player.Profile?.CharacterLevel ?? 0);
    }

    /// <summary>The mouse aims from the player's animal at the place that it points at; the picture shows the ground foreshortened.</summary>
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

        // Banks may come after the match has begun.
        if (Core is { CurrentRuleset: RulesetDataTDM })
            SoundsManager.PlayMusic(SoundType.MusicTdmStart, SoundType.MusicTdmStop);
        else
            SoundsManager.PlayMusic(SoundType.MusicGameplayStart, SoundType.MusicGameplayStop);
    }
}
