/*
 * Connects the sticks and displays of a running match with the player and the referee. Update
 * polls each frame: it passes the stick's direction to the camera and the player's input, then
 * refreshes health and time. The number of fighters is not polled but comes with referee messages,
 * for which Start registers the view and OnDestroy removes it. Once the camera shows the winners,
 * Update only switches the controls off. Music starts separately, after the sound banks have
 * loaded.
 */
using System.Globalization;
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Cameras;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Sound;
using Game.Screens.Controls;

namespace Game.Screens.Hud;

/// <summary>The first thing over a running match: sticks, weapons, health, and how the match stands.</summary>
public sealed partial class MatchView : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial AudioSystem Audio { get; }

    /// <summary>
    /// Divides the referee's ticks into whole seconds, rounding towards zero: 39 ticks still show
    /// as 1 second.
    /// </summary>
    private const int TicksPerSecond = 20;

    [Field] public GameplayCameraController Camera { get; private set; } = null!;
    [Field] public FloatingJoystick MoveJoystick { get; private set; } = null!;
    [Field] private WeaponJoystick[] _weaponJoysticks = [];
    [Field] private ControlBinding[] _aimBindings = [];
    [Field] private RectTransform _healthPanel = null!;
    [Field] private Slider _health = null!;
    [Field] private Text _time = null!;
    [Field] private Text _players = null!;

    /// <summary>What nobody needs once it is over.</summary>
    [Field] private SceneObject[] _gameControls = [];

    /// <summary>
    /// The last values written to the screen, so that unchanged ones cost no new text in each
    /// frame. They start at -1 so that a first value of 0 also counts as a change.
    /// </summary>
    private int _shownSecond = -1;
    private int _shownPlayers = -1;
    private (int Health, int MaxHealth) _shownHealth = (-1, -1);
    private bool _wasMoving;

    public IReadOnlyList<WeaponJoystick> WeaponJoysticks => _weaponJoysticks;

    /// <summary>The direction in which the player aims; none while he does not.</summary>
    public Vector2? Aim
    {
        // With several sticks dragged at once, the first in the array wins. A stick that is being
        // cancelled is passed over, so a later one can still supply the direction.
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

    public void ShowHealth(int health, int maxHealth)
    {
        if (_shownHealth == (health, maxHealth))
            return;

        _shownHealth = (health, maxHealth);
        _healthPanel.SceneObject.SetActive(true);
        // The cast avoids an integer division, which would turn 30 of 40 into 0 instead of 0.75. A
        // maximum of 0 gives an empty bar instead of a division by zero.
        _health.Value = maxHealth > 0 ? health / (float)maxHealth : 0;
        _health.GetComponentInChildren<Text>()!.Value = health.ToString(CultureInfo.InvariantCulture);
    }

    public void ShowTime(int seconds)
    {
        if (_shownSecond == seconds)
            return;

        _shownSecond = seconds;
        // Seconds are padded to two digits, minutes are not: 125 becomes "2:05".
        _time.Value = $"{seconds / 60}:{seconds % 60:00}";
    }

    public void ShowPlayers(int count)
    {
        if (_shownPlayers == count)
            return;

        _shownPlayers = count;
        _players.Value = count.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Guards count as fighters here and in both messages about deaths, so 8 players and 2 guards
    /// show as 10.
    /// </summary>
    public void OnReceiveInitialData(MatchInitialStruct data) => ShowPlayers(data.PlayersCount + data.GuardsCount);

    public void OnSomeoneDies(SomeoneDiesStruct data) => ShowPlayers(data.PlayersCount + data.GuardsCount);

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data) => ShowPlayers(data.PlayersCount + data.GuardsCount);

    protected override void Awake() => PlaySounds().Forget();

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);
    }

    protected override void OnDestroy()
    {
        SoundsManager.PlayMusic(SoundType.None);
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    protected override void Update()
    {
        // Returning here also keeps stick input from reaching the camera and the player while the
        // winners are shown.
        if (Camera.IsShowingWinners)
        {
            foreach (var control in _gameControls)
                control.SetActive(false);

            return;
        }

        var direction = MoveJoystick.Direction;
        // Comes before the check for a main player, so the camera receives the direction even
        // without one.
        if (direction != Vector2.Zero)
            Camera.InputMove(direction);

        AimFromPlayer();
        if (MainPlayer == null)
            return;

        Move(direction);
        // The stick is hidden while a spectator object exists, as there is then no own animal to
        // steer.
        MoveJoystick.SceneObject.SetActive(!MainPlayer.SpectatorHolder.Behaviour.Exists());
        ShowHealth();
        // Shows 0:00 without a referee, and also while the tick count is still negative.
        ShowTime(GameCore.MatchReferee is var referee && referee.Exists() ? Math.Max(0, referee.TicksSinceMatchStarted / TicksPerSecond) : 0);
    }

    /// <summary>
    /// Compares the stick with the previous frame to find the start and the end of a movement. A
    /// held stick sends its direction each frame, but the stop is sent just once, in the first
    /// frame at zero. The flag must therefore be updated last.
    /// </summary>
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
        // Cancels only a special that allows it, that cannot be used at this moment, and whose
        // player has no movement lock other than the special's own. With another lock the player
        // could not walk on, so the special stays.
        if (inventory.Exists() && inventory.GetSkillInSlot(slot) is { } special && inventory.CanCancelSkillInSlotByStartMoving(slot) && !inventory.CanUseSkill(slot)
            && inventory.GetComponent<MovementController>() is { } movement && !movement.IsLockedBesidesOrigin(LockOriginExtension.ToLock(special.SubCategory)))
            MainPlayer.InputHolder.SpecialCanceled();
    }

    private void ShowHealth()
    {
        var player = MainPlayer!.Behaviour;
        // Without a player or its health component, the bar keeps its last value.
        if (player.Exists() && player.TryGetComponent<HealthController>(out var health))
            ShowHealth(health.CurrentHealth, health.MaxHealth);
    }

    /// <summary>The mouse aims from where the player's animal stands in the picture.</summary>
    private void AimFromPlayer()
    {
        if (!Camera.MainPlayerTransform.Exists() || !Camera.TryGetComponent<Camera>(out var camera))
            return;

        // Aims from a point 0.6 units above the player's position rather than from the ground, and
        // has to be recomputed each frame because player and camera move.
        var place = camera.WorldToScreenPoint(Camera.PlayerPosition + new Vector3(0, 0.6f, 0)).AsVector2();
        foreach (var binding in _aimBindings)
            binding.AimingPoint = place;
    }

    private async Task PlaySounds()
    {
        // The banks load side by side, and the music waits for all three.
        await Task.WhenAll(Audio.LoadBankAsync("CommonSounds"), Audio.LoadBankAsync("ArenaSounds"), Audio.LoadBankAsync("Music"));
        // The view may have been destroyed during the loading. OnDestroy has then already set the
        // music to None, and starting it here would let it play on after the match.
        if (this.Exists())
            SoundsManager.PlayMusic(SoundType.MusicGameplayStart, SoundType.MusicGameplayStop);
    }
}
