/*
 * Collects what a tester asks for and passes it to the DebugInputController that called Send last.
 * The first Send starts listening to the console, which then reaches the private methods marked
 * with Answers or Shortcut. Some of them queue a command through Want, and the next Send delivers
 * it; others call the player's component directly, and a few only change state on this client. End
 * stops the listening, and a later Send starts it again.
 */
using Engine.Input;
using Game.Match.Cameras;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Platform.Cheats;

namespace Game.Match.Cheats;

/// <summary>Turns a tester's input, in the debug console or on the keyboard, into commands to the match server.</summary>
internal sealed partial class DebugControls
{
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial DebugOptionsCheats Options { get; }
    [Dependency] private partial DebugMenuOptionsQA_SwitchCharacter Choice { get; }

    private const int KeyAmount = 100;

    /// <summary>
    /// Commands waiting for the next Send, in the order in which they were first asked for.
    /// </summary>
    private readonly List<Action<DebugInputController>> _wanted = [];
    /// <summary>
    /// Set by Send before it starts to listen, so the methods below can use it without a null
    /// check.
    /// </summary>
    private DebugInputController _player = null!;
    /// <summary>
    /// Not null exactly while this object listens to the console.
    /// </summary>
    private IDisposable? _answers;

    /// <summary>Value of <see cref="DebugOptionsCheats.UseDizzy"/> that the server knows.</summary>
    public bool UsesDizzy { get; set; }

    /// <summary>
    /// Sends the commands given since the last frame. Called each frame by the player's component,
    /// or by that of the spectator after death. A command that was given twice is sent once.
    /// </summary>
    public void Send(DebugInputController player)
    {
        _player = player;
        // Starts from false with each new listening, so an option that is already on is sent to
        // the server by the next lines.
        if (_answers == null)
            (_answers, UsesDizzy) = (Console.Listen(this), false);

        // The assignment inside the call records the value as sent, so the next frame does not
        // send it again. The server's answer sets both values as well, see
        // DebugInputController.OnRpcUseDizzy.
        if (Options.UseDizzy != UsesDizzy)
            player.CmdUseDizzy(UsesDizzy = Options.UseDizzy);

        foreach (var command in _wanted)
            command(player);

        _wanted.Clear();
    }

    /// <summary>Stops listening when the player's object is gone, unless another one has taken its place.</summary>
    public void End(DebugInputController player)
    {
        // When a spectator's component has already called Send, the old player's later destruction
        // must not end the spectator's listening. Components of other players, which never call
        // Send, are turned away here too.
        if (_player != player)
            return;

        _answers?.Dispose();
        _answers = null;
        _wanted.Clear();
    }

    /// <summary>
    /// Sent directly and not through Want, so repeated presses add up: two of them take 200 health,
    /// even within one frame.
    /// </summary>
    [Shortcut(Key.Shift, Key.Z)] private void Hurt() => _player.CmdTakeDamage(KeyAmount);
    [Shortcut(Key.Shift, Key.X)] private void Heal() => _player.CmdHeal(KeyAmount);
    /// <summary>
    /// The names of many of these methods recur as strings in the Buttons attributes of
    /// DebugOptionsCheats, so a rename has to cover both places.
    /// </summary>
    [Answers, Shortcut(Key.K)] private void KillAllBots() => Want(static player => player.CmdKillBots());
    [Answers, Shortcut(Key.Shift, Key.C)] private void KillMe() => Want(static player => player.CmdKillMePlease());
    [Answers] private void Leave1BotAlive() => Want(static player => player.CmdLeave1Bot());
    [Shortcut(Key.L)] private void KillTeam() => Want(static player => player.CmdKillTeam());
    [Answers, Shortcut(Key.Alt, Key.F)] private void ForceStartMatch() => Want(static player => player.CmdForceStartMatch());
    [Answers] private void ToggleAllBotsMovement() => Want(static player => player.CmdToggleAllBotsMovement());
    [Answers] private void ToggleAllBotsAttack() => Want(static player => player.CmdToggleAllBotsAttack());
    [Answers] private void ToggleRedZone() => Want(static player => player.CmdToggleRedZone());
    [Answers] private void ForceReconnectAsSpectator() => Want(static player => player.CmdForceReconnectAsSpectator());
    [Answers] private void WinTDMMatch() => Want(static player => player.CmdFinishTDMMatch(win: true));
    [Answers] private void LoseTDMMatch() => Want(static player => player.CmdFinishTDMMatch(win: false));
    [Answers] private void ForceServerError() => Want(static player => player.CmdForceServerError());

    [Shortcut(Key.Shift, Key.H)] private void AddHeal() => _player.CmdAddHeal();
    /// <summary>
    /// Amounts are sent as the tester set them. The server drops those outside 0 to 100,000.
    /// </summary>
    [Answers] private void TakeDamage(DebugOptionsQA options) => _player.CmdTakeDamage(options.HealthAmount);
    [Answers] private void HealMe(DebugOptionsQA options) => _player.CmdHeal(options.HealthAmount);
    /// <summary>
    /// The position goes along because the server compares it with its own position for this player
    /// before it acts.
    /// </summary>
    [Answers] private void GiveShield(DebugOptionsQA options) => _player.CmdGiveShield(_player.Transform.Position, options.ShieldRange, options.ShieldAmount);
    [Answers] private void GiveSelfShield(DebugOptionsQA options) => _player.CmdGiveSelfShield(options.ShieldAmount);
    [Answers] private void ReduceMaxHealth(DebugOptionsQA options) => _player.CmdReduceMaxHealth(options.MaxHealthReduction);
    [Answers] private void ResetMaxHealth() => _player.CmdResetMaxHealth();

    [Answers, Shortcut(Key.Shift, Key.V, Key.Up)] private void UpgradeFirstWeapon() => Update(InventorySlotType.FirstWeapon, isUpgrade: true);
    [Answers, Shortcut(Key.Shift, Key.V, Key.Down)] private void DowngradeFirstWeapon() => Update(InventorySlotType.FirstWeapon, isUpgrade: false);
    [Answers, Shortcut(Key.Shift, Key.B, Key.Up)] private void UpgradeSecondWeapon() => Update(InventorySlotType.SecondWeapon, isUpgrade: true);
    [Answers, Shortcut(Key.Shift, Key.B, Key.Down)] private void DowngradeSecondWeapon() => Update(InventorySlotType.SecondWeapon, isUpgrade: false);
    [Answers, Shortcut(Key.Shift, Key.N, Key.Up)] private void UpgradeThirdWeapon() => Update(InventorySlotType.ThirdWeapon, isUpgrade: true);
    [Answers, Shortcut(Key.Shift, Key.N, Key.Down)] private void DowngradeThirdWeapon() => Update(InventorySlotType.ThirdWeapon, isUpgrade: false);

    [Answers] private void DropHealthKit() => _player.CmdDropHealthKit();
    [Answers] private void DropAllConsumables() => _player.CmdDropAllConsumables();
    [Answers] private void BarrelUp() => _player.CmdBarrelUp();
    [Answers] private void ToggleBlind() => _player.CmdToggleBlind();
    [Answers] private void GetDizzy() => _player.CmdGetDizzy();
    [Answers] private void LogCharacterSpeed() => _player.CmdLogCharacterSpeed();

    [Answers] private void SpawnGuard(DebugOptionsQA options) => _player.CmdSpawnGuard(_player.Transform.Position, options.AverageMatchTrophies);
    [Answers] private void SpawnUniqueGuard() => _player.CmdSpawnUniqueGuard(_player.Transform.Position);
    /// <summary>
    /// An interval of 0 asks for an ordinary bot. From 1 on, the server creates a dummy that
    /// repeats a fixed behaviour, which is what SpawnDebugBot is for.
    /// </summary>
    [Answers] private void SpawnBot(DebugOptionsQA options) => SpawnBot(options, interval: 0, useWeapons: false);
    [Answers] private void SpawnDebugBot(DebugOptionsQA options) => SpawnBot(options, options.AutomatedBehaviourInterval, options.UseWeapons);
    [Answers] private void UnspawnBot() => _player.CmdUnspawnBot();

    /// <summary>
    /// The camera exists only on this client, so neither of these two commands goes to the server.
    /// </summary>
    [Answers] private void LockCamera() => HoldCamera(isHeld: true);
    [Answers] private void FreeCamera() => HoldCamera(isHeld: false);
    [Answers] private void ToggleUI() => Options.NoGameUI = !Options.NoGameUI;

    /// <summary>Keeps the camera in its place, or lets it follow the player again.</summary>
    private static void HoldCamera(bool isHeld)
    {
        // The var pattern also matches null, so Exists does the actual check, as when no match
        // camera is present.
        if (GameplayCameraController.Main is var camera && camera.Exists())
            camera.PositionUpdateLock = isHeld;
    }

    /// <summary>
    /// Empty slots are left out of the items. At most four keys remain, below the limit of eight
    /// that CmdSpawnBot sets for the wire.
    /// </summary>
    private void SpawnBot(DebugOptionsQA options, float interval, bool useWeapons) =>
        _player.CmdSpawnBot(
            options.BotCharacter, _player.Transform.Position, options.BotLevel, options.PlayerTrophies, options.CharTrophies, options.IsAlly, interval, useWeapons, options.UsePrimal,
            [.. Choice.ItemsSelected.Where(static key => key.Length > 0)]);

    private void Update(InventorySlotType slot, bool isUpgrade)
    {
        // The slot is turned into a weapon category here, because the server's command knows only
        // categories. Without an inventory, as for a spectator, nothing is sent.
        if (_player.GetComponent<GameInventoryController>() is { } inventory)
            _player.CmdUpdateWeapon(isUpgrade, inventory.GetSupportedCategory(slot));
    }

    private void Want(Action<DebugInputController> command)
    {
        // Finds duplicates because delegates are equal if method and target are. This works for
        // lambdas that capture nothing; one that captures a variable would get a new target on
        // each call and be queued twice.
        if (!_wanted.Contains(command))
            _wanted.Add(command);
    }
}
