/*
 * Carries debug commands from a client to the server and runs them there. On the client,
 * UpdateLoop lets DebugControls call the Cmd methods; on the server, each arrives in the method of
 * the same name with the prefix On, which checks its arguments where needed and acts on the match
 * or on the player who owns this object. Answers go back through RpcUseDizzy and
 * TargetRpcLogError, whose On methods run on clients. Allow has to add the component on both sides
 * before any of this works.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Cheats;

/// <summary>
/// Sends a tester's commands to the match server. Only servers that allow
/// cheats add this component to players, so other servers ignore the commands.
/// </summary>
public sealed partial class DebugInputController : GameNetworkBehaviour, IGameUpdateObserver
{
    [Dependency] private static partial ServerDefines Defines { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }
    [Dependency] private partial DebugControls Controls { get; }
    [Dependency] private partial DebugOptionsCheats Options { get; }

    /// <summary>
    /// Damage for teammates and for bots that are removed. Like OwnDamage it goes straight to Hurt,
    /// without the check of IsAmount.
    /// </summary>
    private const int TeamDamage = 50_000;
    private const int OwnDamage = 10_000;

    /// <summary>Upper limit for amounts; higher than any health or damage in a match.</summary>
    private const int MostAmount = 100_000;

    private const int MostPercent = 100;
    /// <summary>
    /// Size of the buffer for one shield command. Colliders beyond this number get no shield, and
    /// the sender's own collider takes up a place too.
    /// </summary>
    private const int MostShielded = 64;
    /// <summary>
    /// Limits both the radius of a shield and the distance between a position that a client sends
    /// and the player's position on the server.
    /// </summary>
    private const float MostRange = 100;
    private const float BlindRadius = 10;
    private const int DizzyTicks = 200;
    private const float DistanceToBot = 5;
    private const int MostItems = 8;

    /// <summary>Network ids of the spawned bots. A dead bot's object may be reused for another player, so the objects are not kept.</summary>
    private readonly Stack<uint> _spawnedBots = [];

    /// <summary>
    /// Read only by the server's handlers. In a process without a referee the access would throw.
    /// </summary>
    private static MatchReferee Referee => GameCore.MatchReferee!;

    private static SkillObject MedKit => GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.MedKit, SkillSubCategory.Heal);

    /// <summary>
    /// Looked up on each read and null for an object without health, such as a spectator's. Callers
    /// therefore read it once into a variable and test that, or pass it to Shield, which does the
    /// test.
    /// </summary>
    private HealthController? Health => GetComponent<HealthController>();

    private GameInventoryController? Inventory => GetComponent<GameInventoryController>();

    /// <summary>Allows a player to cheat if this process allows it. Both the server and the player's client have to.</summary>
    public static void Allow(SceneObject player)
    {
        // The second condition makes repeated calls harmless: a player never gets two of these
        // components from here.
        if (!Defines.CheatsEnabled || player.GetComponent<DebugInputController>().Exists())
            return;

        player.AddComponent<DebugInputController>();

        // Any animal can become drunk.
        if (player.GetComponent<MovementController>().Exists())
            player.GetOrAddComponent<DrunkController>();
    }

    /// <summary>Sends commands only if the server also has this component. A server without cheats does not.</summary>
    public void UpdateLoop()
    {
        // A client can hold this component for other players as well. Only the one of its own
        // player may pass on input, or commands would be sent once for each of them.
        if (IsLocalPlayer && IsShared)
            Controls.Send(this);
    }

    /// <summary>
    /// These declarations only send. The work is done in the handler with the prefix On and the
    /// same parameters, so a change to a signature has to be made in both and has to reach client
    /// and server together.
    /// </summary>
    [ServerCall] public partial void CmdKillBots();
    [ServerCall] public partial void CmdLeave1Bot();
    [ServerCall] public partial void CmdForceStartMatch();
    [ServerCall] public partial void CmdKillTeam();
    [ServerCall] public partial void CmdTakeDamage(int damage);
    [ServerCall] public partial void CmdKillMePlease();
    [ServerCall] public partial void CmdHeal(int healAmount);
    [ServerCall] public partial void CmdAddHeal();
    [ServerCall] public partial void CmdToggleAllBotsMovement();
    [ServerCall] public partial void CmdToggleAllBotsAttack();
    [ServerCall] public partial void CmdToggleRedZone();
    [ServerCall] public partial void CmdRecieveHit(int selfHitSkill, float hitDelay);
    [ServerCall] public partial void CmdUpdateWeapon(bool isUpgrade, SkillCategory weaponSkillCategory);
    [ServerCall] public partial void CmdDropHealthKit();
    [ServerCall] public partial void CmdDropAllConsumables();
    [ServerCall] public partial void CmdSpawnUniqueGuard(Vector3 position);
    [ServerCall] public partial void CmdSpawnGuard(Vector3 position, int trophies);

    /// <summary>
    /// Limit bounds the number of items accepted from the wire; DebugMenuOptionsQA_SwitchCharacter
    /// offers four slots.
    /// </summary>
    [ServerCall]
    public partial void CmdSpawnBot(
        CharacterEnum character, Vector3 position, int level, int playerTrophies, int charTrophies, bool isAlly, float automatedBehaviourInterval, bool useWeapons, bool usePrimal,
        [Wire(Limit = MostItems)] string[] items);

    [ServerCall] public partial void CmdUnspawnBot();
    [ServerCall] public partial void CmdGiveShield(Vector3 position, float range, int amount);
    [ServerCall] public partial void CmdLogCharacterSpeed();
    [ServerCall] public partial void CmdGiveSelfShield(int amount);
    [ServerCall] public partial void CmdReduceMaxHealth(float percentage);
    [ServerCall] public partial void CmdResetMaxHealth();
    [ServerCall] public partial void CmdBarrelUp();
    [ServerCall] public partial void CmdToggleBlind();
    [ServerCall] public partial void CmdGetDizzy();
    [ServerCall] public partial void CmdUseDizzy(bool b);
    [ServerCall] public partial void CmdFinishTDMMatch(bool win);
    [ServerCall] public partial void CmdForceReconnectAsSpectator();
    [ServerCall] public partial void CmdForceServerError();

    protected override void OnDestroy()
    {
        // Called for each destroyed component, also for those of other players. End ignores all
        // but the one that sent last.
        Controls.End(this);
        base.OnDestroy();
    }

    /// <summary>
    /// Reaches clients through the object on which it is called, which is why OnCmdUseDizzy calls
    /// it on each player's own component.
    /// </summary>
    [ClientCall] private partial void RpcUseDizzy(bool b);
    [TargetCall] private partial void TargetRpcLogError(string msg);

    private static void OnCmdKillBots() => Referee.Cheats.KillAllBots();

    private static void OnCmdLeave1Bot() => Referee.Cheats.KillAllBots(spared: 1);

    private static void OnCmdForceStartMatch() => Referee.Cheats.ForceStartMatch();

    private static void OnCmdToggleAllBotsMovement() => Referee.Cheats.ToggleAllBotsMovement();

    private static void OnCmdToggleAllBotsAttack() => Referee.Cheats.ToggleAllBotsAttack();

    private static void OnCmdToggleRedZone()
    {
        // Without a zone in this match the command does nothing.
        if (GameCore.Instance!.RedZoneHolder.Behaviour is var zone && zone.Exists())
            zone.ToggleRedZone();
    }

    /// <summary>Without effect: testers let a bot of that animal use its special.</summary>
    private static void OnCmdRecieveHit(int selfHitSkill, float hitDelay)
    {
    }

    /// <summary>
    /// The player's object tells the referee for whom the match is won or lost.
    /// </summary>
    private void OnCmdFinishTDMMatch(bool win) => Referee.Cheats.FinishDeathmatch(SceneObject, win);

    /// <summary>
    /// Does nothing for a missing or destroyed object or one without health, so callers need not
    /// check. Without an attacker, the damage is credited to nobody.
    /// </summary>
    private static void Hurt(SceneObject? player, int damage, SceneObject? attacker = null, bool bypassInvincibility = false)
    {
        if (player.Exists() && player.GetComponent<HealthController>() is { } health)
            health.TakeDamage(damage, attacker, ChangeHealthOrigin.Unknown, bypassInvincibility, isCritical: false);
    }

    /// <summary>
    /// Shared by both shield commands. A missing health component or an amount outside 0 to 100,000
    /// leaves the shield as it is.
    /// </summary>
    private static void Shield(HealthController? health, int amount)
    {
        if (health.Exists() && IsAmount(amount))
            health.SetShield(amount, ChangeHealthOrigin.Unknown, infinite: false, skipSound: false, overrideAmount: false);
    }

    private static bool IsAmount(int amount) => amount is >= 0 and <= MostAmount;

    private void OnCmdKillTeam()
    {
        // ToArray completes the query before anyone is hurt, so a death that changes the team
        // cannot disturb the loop. The sender is left out and counts as the attacker.
        foreach (var member in Referee.TeamManager.GetTeamObjects(NetId, strongOnly: false).Where(member => member != SceneObject).ToArray())
            Hurt(member, TeamDamage, SceneObject);
    }

    private void OnCmdTakeDamage(int damage)
    {
        if (IsAmount(damage))
            Hurt(SceneObject, damage);
    }

    private void OnCmdKillMePlease() => Hurt(SceneObject, OwnDamage);

    private void OnCmdHeal(int healAmount)
    {
        if (IsAmount(healAmount) && Health is var health && health.Exists())
            health.Heal(healAmount, ChangeHealthOrigin.Unknown, force: false);
    }

    private void OnCmdAddHeal()
    {
        // The kit's profile is asked for with the rarity None; if there is none, nothing is added.
        if (Inventory is var inventory && inventory.Exists() && MedKit.GetSkillProfile(SkillRarity.None) is { } skill)
            inventory.AddSkill(skill, out _);
    }

    /// <summary>A player without a weapon of this category gets one of the lowest rarity.</summary>
    private void OnCmdUpdateWeapon(bool isUpgrade, SkillCategory weaponSkillCategory)
    {
        var inventory = Inventory;
        // The category comes from the client, so it has to be among the weapons that this
        // inventory supports.
        if (!inventory.Exists() || !inventory.GetAvailableWeaponList().Contains(weaponSkillCategory))
            return;

        var held = inventory.GetAnySkillProfile(weaponSkillCategory)?.Skill.Rarity;
        // Moves one step and stays between Uncommon and Unique: an upgrade of a Unique weapon
        // gives Unique again, a downgrade of an Uncommon one Uncommon. Adding or subtracting 1
        // relies on the rarities in between having consecutive numbers.
        var rarity = held == null ? SkillRarity.Uncommon : (SkillRarity)Math.Clamp((int)held + (isUpgrade ? 1 : -1), (int)SkillRarity.Uncommon, (int)SkillRarity.Unique);
        if (GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weaponSkillCategory).GetSkillProfile(rarity) is { } skill)
            inventory.AddSkill(skill, out _);
    }

    private void OnCmdDropHealthKit()
    {
        // Uses the drop path of a dying player, with the kit's first rarity, though the player
        // stays alive.
        if (GetComponent<DropOnDieController>() is { } drops)
            drops.DropSkillObject(MedKit, MedKit.Rarity[0], DropOrigin.Death);
    }

    private void OnCmdDropAllConsumables()
    {
        if (GetComponent<DropOnDieController>() is { } drops)
            drops.DropAllConsumables();
    }

    private void OnCmdSpawnUniqueGuard(Vector3 position)
    {
        if (IsNear(position))
            Referee.Cheats.SpawnUniqueGuard(position);
    }

    private void OnCmdSpawnGuard(Vector3 position, int trophies)
    {
        if (IsNear(position))
            Referee.Cheats.SpawnGuard(position, trophies);
    }

    private void OnCmdSpawnBot(
        CharacterEnum character, Vector3 position, int level, int playerTrophies, int charTrophies, bool isAlly, float automatedBehaviourInterval, bool useWeapons, bool usePrimal, string[] items)
    {
        if (!IsNear(position))
            return;

        // Stays null for a bot that is no ally, and also for an ally if the sender has no player
        // profile.
        var team = isAlly && GetComponent<PlayerController>() is { Profile: { } profile } ? profile.TeamId : null;
        // The console's SpawnBot sends 0 and gets an ordinary bot. An interval of 2 makes a dummy,
        // while 0.5 is too short and gives an ordinary bot again.
        var isDummy = automatedBehaviourInterval >= 1;
        // The bot appears 5 units ahead of the sender, in the direction the player faces on the
        // server.
        var bot = Referee.Cheats.SpawnBot(character, position + Transform.Forward * DistanceToBot, level, playerTrophies, charTrophies, team, items, isDummy);
        if (!bot.Exists())
        {
            // Without a chosen animal there is nothing to report.
            if (character is not (CharacterEnum.None or CharacterEnum.Random))
                TargetRpcLogError($"No bot can play {character}.");

            return;
        }

        // Remembered for OnCmdUnspawnBot, which takes the ids from the top.
        _spawnedBots.Push(bot.GetComponent<NetworkIdentity>()!.NetId);
        // Receives the sender's position, not the place 5 units ahead where the bot was put.
        if (isDummy)
            bot.AddComponent<DummyBotController>().StartDebugBehaviour(automatedBehaviourInterval, useWeapons, position);
    }

    /// <summary>Removes the latest bot first.</summary>
    private void OnCmdUnspawnBot()
    {
        // Ids of bots that are gone or dead are dropped on the way. With 5, 8 and 9 on the stack
        // and 9 dead, one command discards 9, kills 8 and leaves 5 for the next.
        while (_spawnedBots.TryPop(out var id))
        {
            var bot = GameNetworkHelper.GetObjectFromNetIdValue<HealthController>(id);
            if (!bot.Exists() || bot.IsReallyDead())
                continue;

            // Invincibility has to be bypassed: the id is already off the stack, so a bot that
            // survived could not be removed by a later command.
            Hurt(bot.SceneObject, TeamDamage, bypassInvincibility: true);
            return;
        }
    }

    private void OnCmdGiveShield(Vector3 position, float range, int amount)
    {
        if (!IsNear(position) || range is < 0 or > MostRange)
            return;

        var found = new Collider[MostShielded];
        // OverlapSphere fills the buffer and returns the number of hits, so the slice leaves out
        // the empty rest. Teams are not compared, and the sender is skipped because
        // CmdGiveSelfShield serves that case.
        foreach (var collider in found[..Physics.OverlapSphere(position, range, found, GameplayHelper.PlayerMask)])
        {
            if (collider.SceneObject != SceneObject)
                Shield(collider.GetComponent<HealthController>(), amount);
        }
    }

    private void OnCmdGiveSelfShield(int amount) => Shield(Health, amount);

    private void OnCmdLogCharacterSpeed()
    {
        // Uses the error log only as a way to show text to the tester; nothing has failed.
        if (GetComponent<MovementController>() is { } movement)
            TargetRpcLogError($"Ground Speed: {movement.SpeedOnGround}; Water Speed: {movement.SpeedInWater}");
    }

    private void OnCmdReduceMaxHealth(float percentage)
    {
        // Turns a percentage into a negative fraction: 25 becomes -0.25, a quarter less. Values
        // outside 0 to 100 are ignored, so the command can neither raise the maximum nor take more
        // than all of it.
        if (percentage is >= 0 and <= MostPercent && Health is var health && health.Exists())
            health.IncreaseMaxHealth(-percentage / 100, ChangeHealthOrigin.SharpScytheReduction);
    }

    private void OnCmdResetMaxHealth()
    {
        if (Health is var health && health.Exists())
            health.ResetMaxHealth();
    }

    private void OnCmdBarrelUp()
    {
        // A dead player must not be put into a barrel, so health is checked first.
        if (Health is var health && health.Exists() && !health.IsDead())
            BarrelGameInputSystem.PlacePlayerInsideBarrel(SceneObject);
    }

    private void OnCmdToggleBlind()
    {
        if (GetComponent<VisibilityController>() is not { } visibility)
            return;

        // Removal names the same effect type as application, so that a second command undoes the
        // first.
        if (visibility.IsBlind)
            visibility.RemoveBlindness(EffectType.Blind);
        else
            visibility.ApplyBlindness(BlindRadius, EffectType.Blind);
    }

    private void OnCmdGetDizzy()
    {
        // The server's option decides which effect is switched: TimedShootModifier for the aim, or
        // the DrunkController that Allow added to players who can move. A player without the
        // chosen component is unaffected.
        if (Options.UseDizzy && GetComponent<TimedShootModifier>() is { } aim)
            Toggle(aim.IsActive, aim.Activate, aim.Deactivate);
        else if (!Options.UseDizzy && GetComponent<DrunkController>() is { } drunk)
            Toggle(drunk.IsActive, drunk.Activate, drunk.Deactivate);

        // Both effects share this: an active one ends at once, an inactive one starts for 200
        // ticks.
        static void Toggle(bool isActive, Action<int> activate, Action deactivate)
        {
            if (isActive)
                deactivate();
            else
                activate(DizzyTicks);
        }
    }

    /// <summary>Each player is told through their own object, because they may not see this one.</summary>
    private void OnCmdUseDizzy(bool b)
    {
        // Set on the server first, because OnCmdGetDizzy reads it there.
        Options.UseDizzy = b;
        foreach (var player in Referee.PlayersCollection.RealPlayersPool.Players)
        {
            // Players without this component are passed over, as they have nothing that could
            // receive the call.
            if (player.GetComponent<DebugInputController>() is { } own)
                own.RpcUseDizzy(b);
        }
    }

    private void OnCmdForceReconnectAsSpectator()
    {
        // The pattern also demands a PlayerId, so an object without one is left alone.
        if (GetComponent<PlayerController>() is { PlayerId: { } playerId })
            Referee.Cheats.ForceReconnectAsSpectator(playerId);
    }

    private void OnCmdForceServerError() =>
        Connection?.SendError(MatchErrorType.UnhandledException_01, "Cheat used to return forceful server error");

    /// <summary>A client always sends the player's own position, so a distant one is not accepted.</summary>
    private bool IsNear(Vector3 position) => Vector3.Distance(position, Transform.Position) <= MostRange;

    /// <summary>
    /// Sets both values together. If only the option changed, DebugControls.Send would see a
    /// difference and send the value back to the server as a new command.
    /// </summary>
    private void OnRpcUseDizzy(bool b) => Options.UseDizzy = Controls.UsesDizzy = b;

    private static void OnTargetRpcLogError(string msg) => Log.Error(msg);
}
