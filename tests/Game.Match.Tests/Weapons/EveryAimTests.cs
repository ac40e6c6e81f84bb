/*
 * Lets Ann aim and fire weapons along X and compares the hint on her screen with the shots on
 * Ben's client. FindWeapons lists the weapon names, TakeUp hands one to Ann at the origin, and
 * Fire and AimAgain yield a line of text for each deviation. The tests expect no lines, so one run
 * reports every faulty weapon together. Weapons share Ann and the onlooker, so they must be tested
 * one after another, and AimAgain must follow Fire because it needs a weapon that is still
 * cooling.
 */
using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Weapons;

/// <summary>Tests each weapon style of all animals: one player aims and fires, and another one watches. Both have a long delay to the server.</summary>
public sealed class EveryAimTests : IDisposable
{
    private const float Push = 0.8f;

    /// <summary>The distance at which the wall begins, in world units.</summary>
    private const float WallDistance = 4;

    /// <summary>
    /// Aiming along world X from the origin lets hint ends, lunges and the wall be compared as
    /// plain X values.
    /// </summary>
    private static readonly Vector2 Stick = Vector2.UnitX * Push;

    private readonly OpenMatch _match = OpenMatch.Dedicated(delay: 0.1);
    private readonly Visitor _ann;
    private readonly Visitor _ben;
    private readonly Onlooker _onlooker;

    public EveryAimTests()
    {
        (_ann, _ben) = (_match.Join("Ann"), _match.Join("Ben"));
        _match.Wait(5);
        _match.PutOutFire();
        _match.ServerSide.Run(() =>
        {
            foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                bot.GetComponent<MovementController>()!.SyncWarp(new Vector3(-28, 0, 28));

            // Ben stands beside the line of fire, yet near enough for his client to see Ann.
            _match.ServerSide.Find(_ben.Own!).GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, -12));
        });
        // The onlooker sits on Ben's copy of Ann, so it records what others see and not what she
        // predicts herself.
        _onlooker = _ben.Side.Run(() => _ben.Side.Find(_ann.Own!).AddComponent<Onlooker>());
    }

    [Fact]
    public void Each_shot_ends_for_others_where_its_hint_did()
    {
        Assert.Empty(FindWeapons().SelectMany(weapon => Fire(weapon, farthestHint: 20)));
    }

    /// <summary>Tests one weapon of each style.</summary>
    [Fact]
    public void Hints_stop_at_walls_and_are_grey_until_the_weapon_is_ready()
    {
        foreach (var side in (MatchSide[])[_match.ServerSide, _ann.Side, _ben.Side])
        {
            side.Run(static () =>
            {
                // Objects made here exist on one side only, so each side needs its own wall to
                // stop its hints and shots.
                var wall = new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("Obstacle") };
                // With the centre at 5 and a width of 2, the wall spans 4 to 6 and its near face
                // is at WallDistance.
                wall.Transform.Position = new Vector3(WallDistance + 1, 0, 0);
                wall.AddComponent<BoxCollider>().Size = new Vector3(2, 4, 16);
            });
        }

        var styles = FindWeapons().DistinctBy(StyleOf).ToArray();
        // Guards the coverage: if a style appears or disappears among the animals' weapons, this
        // number has to change with it.
        Assert.Equal(12, styles.Length);
        // Weapons that walls stop may overshoot by 0.1, so their hints must end by 4.1. The
        // sequences are lazy, so AimAgain starts only once Fire has finished with the same weapon.
        Assert.Empty(styles.SelectMany(weapon => Fire(weapon, IsStoppedByWalls(StyleOf(weapon)) ? WallDistance + 0.1f : 20).Concat(AimAgain(weapon))));
    }

    /// <summary>
    /// At a high frame rate, a moving stick sends a new aim in each frame, but the server runs only a limited number of a player's inputs per tick.
    /// </summary>
    [Fact]
    public void A_burst_leaves_when_its_player_lets_go_however_fast_his_screen_is()
    {
        const int framesPerSecond = 240;
        var slot = TakeUp(FindWeapons().First(weapon => StyleOf(weapon) == SkillCategory.MachineGun));
        var server = _match.ServerSide.Run(() => _match.ServerSide.Find(_ann.Own!).AddComponent<Onlooker>());
        for (var frame = 0; frame < 2 * framesPerSecond; frame++)
        {
            // The direction turns slightly in each of the 480 frames, so that no aim equals the
            // one before. Scaling after normalizing keeps the push at 0.8.
            _ann.Do(input => input.AimWeapon(Vector2.Normalize(new Vector2(1, frame / 1000f)) * Push, slot, isCancelling: false));
            _match.Wait(1.0 / framesPerSecond, static _ => framesPerSecond);
        }

        _ann.Do(input => input.FireWeapon(Stick, slot, isCancelled: false));
        // If the aims had piled up on the server, the release would wait behind them and no shot
        // would show within 0.4 seconds.
        _match.Wait(0.4);
        Assert.True(server.SawShot);
    }

    public void Dispose() => _match.Dispose();

    /// <summary>Walls stop all weapons except those that fall from the sky, come out of the ground or are swung around.</summary>
    private static bool IsStoppedByWalls(SkillCategory style) =>
        style is not (SkillCategory.ArrowRain or SkillCategory.FocusThrow or SkillCategory.Spartan or SkillCategory.RoundMelee);

    /// <summary>
    /// Returns names instead of behaviours, because each side loads its own by name. Animals may
    /// share a weapon, hence Distinct.
    /// </summary>
    private string[] FindWeapons() => _match.ServerSide.Run(static () => GameCore.Config.Find<CharactersConfigObject>()!.CharactersData
        .Select(static animal => animal.ControllerTemplate!.GetComponent<GameInventoryController>()!)
        .SelectMany(static own => (BaseSkillBehaviour?[])[own.FirstWeaponBehaviour, own.SecondWeaponBehaviour, own.ThirdWeaponBehaviour])
        .Select(static weapon => weapon!.Name).Distinct().ToArray());

    private SkillCategory StyleOf(string weapon) => _match.ServerSide.Run(() => Runtime.Current.Get<AssetDatabase>().Load<BaseSkillBehaviour>(weapon)!.Style);

    private IEnumerable<string> Fire(string weapon, float farthestHint)
    {
        var (slot, style) = (TakeUp(weapon), StyleOf(weapon));
        // Clears what was recorded for the previous weapon, which would otherwise count as this
        // one's aim and shot.
        _onlooker.Forget();
        for (var i = 0; i < 6; i++)
        {
            _ann.Do(input => input.AimWeapon(Stick, slot, isCancelling: false));
            _match.Wait(0.05);
        }

        // The hint is read before firing, while Ann is still aiming.
        var end = FindEndOfHint();
        // Remembers the hit controllers that Ben already has, so that only new ones count as shots
        // of this weapon.
        var others = _ben.Side.Run(static () => Runtime.Current.Scenes.FindAll<HitController>().ToHashSet());
        _ann.Do(input => input.FireWeapon(Stick, slot, isCancelled: false));
        var (reached, isOver) = (0f, false);
        for (var left = 3.0; left > 0 && !isOver; left -= 0.05)
        {
            _match.Wait(0.05);
            _ben.Side.Run(() =>
            {
                var shots = Runtime.Current.Scenes.FindAll<HitController>().Where(shot => !others.Contains(shot) && !shot.GetComponent<PlayerController>().Exists()).ToArray();
                // Ends the wait once shots have been seen and are gone. A machine gun can have
                // gaps between its shots and a melee attack has its reach from the lunge, so these
                // two run the full 3 seconds.
                isOver = reached > 0 && shots.Length == 0 && style is not (SkillCategory.MachineGun or SkillCategory.Melee);
                // A melee attack moves Ann herself, so her own distance from the origin stands in
                // for a projectile's.
                var lunge = style == SkillCategory.Melee ? _ben.Side.Find(_ann.Own!).Transform.Position.X : 0;
                // Appending the earlier value keeps the farthest point once a shot has vanished,
                // and keeps Max from failing on an empty list.
                reached = shots.Select(static shot => shot.Transform.Position.ToVector2().Length()).Append(lunge).Append(reached).Max();
            });
        }

        if (!_onlooker.SawAim || !_onlooker.SawShot)
            yield return $"{weapon}: others saw {(_onlooker.SawAim ? "no shot" : "no aim")}";
        // The lower bound also catches a missing hint, for which FindEndOfHint returns 0.
        if (end < 1 || end > farthestHint)
            yield return $"{weapon}: the hint ends at {end}";

        // These two styles send no projectile to the end of the hint.
        if (style is not (SkillCategory.RoundMelee or SkillCategory.Spartan) && MathF.Abs(reached - end) > 1)
            yield return $"{weapon}: the hint ends at {end}, and the shot at {reached}";
    }

    /// <summary>Aims as soon as the controls allow it, which is shortly before the weapon is ready.</summary>
    private IEnumerable<string> AimAgain(string weapon)
    {
        var inventory = _ann.Own!.GetComponent<GameInventoryController>()!;
        var slot = SlotOf(inventory);
        // Looks for the short span in which aiming is allowed but firing is not. It gives up after
        // 10 seconds without an error and leaves the verdict to the comparison below.
        for (var left = 10.0; left > 0 && !_ann.Side.Run(() => inventory.CanAimSkill(slot) && !inventory.CanUseSkill(slot)); left -= 0.05)
            _match.Wait(0.05);

        _ann.Do(input => input.AimWeapon(Stick, slot, isCancelling: false));
        _match.Wait(0.05);
        var waiting = FindBrightness();
        _match.Wait(1);
        _ann.Do(input => input.AimWeapon(Stick, slot, isCancelling: false));
        _match.Wait(0.05);
        var ready = FindBrightness();
        // Cancels the aim, so that no shot is left over for the next weapon.
        _ann.Do(input => input.FireWeapon(Stick, slot, isCancelled: true));
        // The lengths are checked first, because Max throws on an empty array. Equal brightness
        // counts as a failure too.
        if (waiting.Length == 0 || ready.Length == 0 || waiting.Max() >= ready.Max())
            yield return $"{weapon}: its hint is {string.Join(' ', waiting)} while it cools, and then {string.Join(' ', ready)}";
    }

    /// <summary>The brightness of all shapes of the hint.</summary>
    private float[] FindBrightness() => _ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<GroundHint>().Select(static shape =>
    {
        var values = new MaterialPropertyBlock();
        shape.GetPropertyBlock(values);
        // Only the first colour component is compared; a shape without this colour counts as 0.
        return values.TryGetVector(ShaderProperty.ToId("_Color"), out var color) ? color.X : 0;
    }).ToArray());

    /// <summary>The middle of a distant circle if there is one; otherwise the tip of the arrow or the edge of the sector.</summary>
    private float FindEndOfHint() => _ann.Side.Run(static () =>
    {
        var shapes = Runtime.Current.Scenes.FindAll<GroundHint>();
        // The bound on X leaves out circles around the player, who stands at the origin.
        var circle = shapes.FirstOrDefault(static shape => shape.Transform.LocalScale.Z == 1 && shape.Transform.Position.X > 1);
        return circle.Exists() ? circle.Transform.Position.X : shapes.Select(static shape => shape.Bounds.Max.X).DefaultIfEmpty().Max();
    });

    /// <summary>Gives the player a weapon with this behaviour on all sides.</summary>
    private InventorySlotType TakeUp(string weapon)
    {
        // The server comes last, so both clients know the behaviour before the skill added there
        // reaches them.
        foreach (var side in (MatchSide[])[_ann.Side, _ben.Side, _match.ServerSide])
        {
            side.Run(() =>
            {
                var behaviour = Runtime.Current.Get<AssetDatabase>().Load<BaseSkillBehaviour>(weapon)!;
                var inventory = side.Find(_ann.Own!).GetComponent<GameInventoryController>()!;
                // All three slots get the behaviour, so it does not matter which of them the new
                // skill lands in.
                inventory.FirstWeaponBehaviour = inventory.SecondWeaponBehaviour = inventory.ThirdWeaponBehaviour = behaviour;
                if (side != _match.ServerSide)
                    return;

                side.Find(_ann.Own!).GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);
                // Clearing first leaves one weapon at most, which SlotOf relies on.
                inventory.RemoveAllSkills();
                inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(behaviour.Category).GetSkillProfile(SkillRarity.Uncommon)!, out _);
            });
        }

        // The skill was added on the server only, so it must reach Ann's side before her slot is
        // looked up.
        _match.Wait(0.5);
        return SlotOf(_ann.Own!.GetComponent<GameInventoryController>()!);
    }

    /// <summary>
    /// Single throws unless exactly one weapon slot is filled, so a failed handover stops the test
    /// here.
    /// </summary>
    private static InventorySlotType SlotOf(GameInventoryController inventory) =>
        new[] { InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon }.Single(slot => inventory.GetSkillInSlot(slot) != null);
}
