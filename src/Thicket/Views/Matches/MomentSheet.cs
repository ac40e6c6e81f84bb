/*
 * Runs a staged match and makes a fixed list of hits, statuses, heals and effects happen to the
 * local player, one after the other. Show adds the component and starts the match, and Update then
 * counts frames through each moment: reset, rest, event, aftermath. Save passes frames until the
 * list is over and copies one tile per moment into a contact sheet. The two share _moment and
 * _frame, which Update alone changes, so Save has to read them before each pass.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Thicket.Views;

/// <summary>
/// "Moments": shows everything good and bad that can happen to a player, one thing after the other. A picture shows them side by side.
/// </summary>
[View]
internal sealed partial class MomentSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string ViewName = "Moments";
    private const int Columns = 5;

    private const int TileWidth = 560;
    /// <summary>
    /// Together with Ground this sets the part of the screen that is copied. It starts 430 - 165 =
    /// 265 pixels above the lower edge, which puts the player's height in the middle of the tile.
    /// </summary>
    private const int TileHeight = 330;

    /// <summary>The player's height in the picture, in pixels from the lower edge.</summary>
    private const int Ground = 430;

    /// <summary>
    /// Frames that follow FramesToRest. A moment's Frame may not be greater than this, or its
    /// picture is never taken: _frame reaches 100 + 80 and then returns to 0.
    /// </summary>
    private const int FramesOfMoment = 80;

    /// <summary>Frames until the previous moment is over.</summary>
    private const int FramesToRest = 100;
    private const int FramesToHeal = 6;
    private const int TicksOfStatus = 30;

    /// <summary>The pavement around a fountain.</summary>
    private static readonly Vector3 Place = new(3, 0, -0.4f);

    /// <summary>Effects that last until they are stopped.</summary>
    private static readonly EffectType[] Lasting = [EffectType.TargetedEnemy, EffectType.WakeUpCoffee, EffectType.SelfDefibrillatorRevive];

    /// <summary>
    /// Stopped six frames after the refill on frame 0, so that they do not run on into the picture
    /// of the moment.
    /// </summary>
    private static readonly EffectType[] Healing = [EffectType.HealingPlusSign, EffectType.HealingBond, EffectType.AutoHeal];

    /// <summary>
    /// The order here is the order of the tiles, row by row. The number says how many frames after
    /// the event the picture is taken, from 12 to 60. The deadly hit stays last, so no other moment
    /// has to start from what it leaves behind.
    /// </summary>
    private static readonly Moment[] Moments =
    [
        new(14, static (own, other) => own.Hurt(520, other)),
        new(14, static (own, other) => own.Push(other)),
        new(45, static (own, _) => own.Give("PoisonDamageStatusBehaviour", EffectType.SnakePoisonFangs, damage: 60)),
        new(45, static (own, _) => own.Give("FireDamageStatusBehaviour", EffectType.Flames, damage: 60)),
        new(40, static (own, _) => own.Give("FrozenStatusBehaviour", EffectType.Frozen)),
        new(40, static (own, _) => own.Give("FrostbiteStatusBehaviour", EffectType.Frostbite, value: -1)),
        new(60, static (own, _) => own.Give("BlindStatusBehaviour", EffectType.Blind, radius: 3)),
        new(40, static (own, _) => own.Give("StunStatusBehaviour", EffectType.Stun)),
        new(40, static (own, _) => own.Give("SlowDownStatusBehaviour", EffectType.SlowStatus, value: -1)),
        new(40, static (own, _) => own.Give("DefenseDownStatusBehaviour", EffectType.DefenseDown, value: -0.2f)),
        new(40, static (own, _) => own.Give("StinkyStatusBehaviour", EffectType.Stinky, radius: 3)),
        new(40, static (own, _) => own.Give("SpeedUpStatusBehaviour", EffectType.PrimalSpeed, value: 1)),
        new(40, static (own, _) => own.Give("AttackUpTierStatusBehaviour", EffectType.DamageUp, value: 1)),
        new(40, static (own, _) => own.Give("LuckyDropStatusBehaviour", EffectType.LuckyStatus)),
        new(18, static (own, _) => own.Health.Heal(900, ChangeHealthOrigin.HealConsumable, force: false)),
        new(18, static (own, _) => own.Health.SetShield(600, ChangeHealthOrigin.HealConsumable, infinite: false, skipSound: false, overrideAmount: true)),
        new(30, static (own, _) => own.Shown.StartEffect(EffectType.TargetedEnemy, 1)),
        new(30, static (own, _) => own.Shown.StartEffect(EffectType.WakeUpCoffee, 1)),
        new(30, static (own, _) => own.Shown.StartEffect(EffectType.SelfDefibrillatorRevive, 1)),
        new(12, static (own, other) => own.Hurt(int.MaxValue, other)),
    ];

    private StagedMatch _match = null!;
    private int _moment;
    private int _frame;

    /// <summary>
    /// Stops both Update and the loop in Save, and so keeps _moment from indexing past the list.
    /// </summary>
    private bool IsOver => _moment >= Moments.Length;

    public static bool Show(string name)
    {
        if (!name.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        // Play returns while the match is still being created. Update reads _match without a null
        // check, so the field has to be set before the first frame.
        new SceneObject(ViewName).AddComponent<MomentSheet>()._match = StagedMatch.Play(nameof(CharacterEnum.Fox));
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        // Rounds up, so that a partly filled row counts too: 20 moments give 24 / 5 = 4 rows, and
        // a 21st would give 5.
        var rows = (Moments.Length + Columns - 1) / Columns;
        var sheet = new ContactSheet(Columns, rows, TileWidth, TileHeight);
        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();
        while (!IsOver)
        {
            // Read before the pass, because Update moves the counters on during it. With Frame 14
            // the tile comes from the pass that begins with _frame at 114, which is 14 passes
            // after the event. Until the match is ready, _frame stays 0 and no tile is taken.
            var (moment, isShown) = (_moment, _frame == FramesToRest + Moments[_moment].Frame);
            ContactSheet.Pass(device, isShown);
            if (isShown)
                sheet.Add(device, -TileWidth / 2, Ground - TileHeight / 2, moment % Columns, moment / Columns);
        }

        sheet.Save(file);
    }

    protected override void Update()
    {
        // Reading IsReady adds the frame's time to a sum, so it is asked just once per Update.
        if (IsOver || !_match.IsReady)
            return;

        var player = _match.Own;
        var own = new Subject(player);
        if (_frame == 0)
        {
            // Every moment starts from the same place, with no lasting effect and a refill of
            // health. All of Lasting is stopped, whichever moment came before, so a new moment
            // that starts an endless effect needs an entry there, or the effect shows in later
            // tiles.
            StagedMatch.Face(player, Place, distance: 3.2f);
            foreach (var effect in Lasting)
                own.Shown.StopEffect(effect);

            own.Health.Heal(own.Health.MaxHealth, ChangeHealthOrigin.HealStartOfGame, force: true);
        }
        else if (_frame == FramesToHeal)
        {
            foreach (var effect in Healing)
                own.Shown.StopEffect(effect);
        }
        else if (_frame == FramesToRest)
        {
            // The first bot acts as the other player, so the match needs at least one. Its
            // position decides the direction of a hit.
            Moments[_moment].Happen(own, GameCore.MatchReferee!.PlayersCollection.BotsInGame[0]);
        }

        // A moment takes 181 updates, with _frame from 0 to 180, before the next one begins with a
        // reset.
        if (++_frame <= FramesToRest + FramesOfMoment)
            return;

        _frame = 0;
        _moment++;
    }

    /// <param name="Frame">The frame of the picture.</param>
    /// <param name="Happen">Makes the moment happen to the player, with another player nearby.</param>
    private sealed record Moment(int Frame, Action<Subject, SceneObject> Happen);

    /// <summary>The player to whom the moments happen.</summary>
    private readonly struct Subject(PlayerController player)
    {
        public HealthController Health => player.GetComponent<HealthController>()!;
        public PlayerRendererController Shown => player.GetComponent<PlayerRendererController>()!;

        /// <summary>
        /// Takes the damage from the health and then hands the same amount to the renderer as a bow
        /// hit. Invincibility is bypassed, so it cannot swallow the damage.
        /// </summary>
        public void Hurt(int damage, SceneObject by)
        {
            Health.TakeDamage(damage, by, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            // The hit points from the attacker to the player. The two must stand apart, because a
            // zero vector normalizes to NaN.
            var place = player.Transform.Position;
            Shown.OnReceiveHit(new HitData(0, 0, damage, 0, Vector3.Normalize(place - by.Transform.Position), place, 1, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, StatusShootArray: null));
        }

        public void Push(SceneObject by)
        {
            Hurt(180, by);
            // The force points to negative X, away from the opponent, which Face puts on the
            // positive side.
            player.GetComponent<MovementController>()!.RpcAddForce(new Vector3(-24, 0, 0), GameCore.Tick, MovementForceType.KnockBack);
        }

        /// <summary>
        /// Loads the status by its asset name, which therefore has to match exactly. The dictionary
        /// carries all four attributes for every status, so one that the caller leaves out is
        /// present as 0.
        /// </summary>
        public void Give(string status, EffectType effect, float damage = 0, float radius = 0, float value = 0)
        {
            var numbers = new Dictionary<string, float>
            {
                [StatusAttributes.Damage] = damage,
                [StatusAttributes.DamageTick] = 10,
                [StatusAttributes.Radius] = radius,
                [StatusAttributes.Value] = value,
            };
            player.GetComponent<StatusSystem>()!.Add(Assets.Load<StatusBehaviour>(status)!, TicksOfStatus, player.NetId, numbers, effect);
        }
    }
}
