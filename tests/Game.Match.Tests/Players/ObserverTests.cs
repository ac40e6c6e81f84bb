using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Configuration;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Flow;
using Protos;

namespace Game.Match.Tests.Players;

/// <summary>What players see of others does not depend on when they came.</summary>
/// <remarks>Ann acts beside a bot. Bob watches her all the time, while Cal comes in the middle of an effect, or misses its end.</remarks>
public sealed class ObserverTests : IDisposable
{
    private const double Step = 0.2;
    private const double LongestEffect = 10;

    /// <summary>The seconds from which on a difference matters. The rest of a pose or of a dash does not.</summary>
    private const double Lasting = 3.5;

    private const InventorySlotType SpecialSlot = InventorySlotType.Special;

    private static readonly Vector3 Stage = new(10, 0, 0);
    private static readonly Vector3 Seat = Stage + new Vector3(-6, 0, -5);
    private static readonly Vector3 LateSeat = Stage + new Vector3(6, 0, -5);
    private static readonly Vector3 Away = Stage + new Vector3(100, 0, 0);

    private readonly List<string> _found = [];
    private OpenMatch _match = null!;
    private Visitor _ann = null!;
    private Visitor _bob = null!;
    private Visitor _cal = null!;
    private SceneObject _victim = null!;

    public static TheoryData<string> Animals =>
        [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None).Select(static animal => animal.ToCharacterId()!)];

    private PlayerController Own => _match.ServerSide.Find(_ann.Own!);

    public void Dispose() => _match.Dispose();

    [Theory]
    [MemberData(nameof(Animals))]
    public void Whoever_comes_late_sees_the_same_animal(string animal)
    {
        Begin(animal);
        Try("special", Special);
        Try("weapons", Arm);
        Try("water", () => Flood(BiomeType.Water), () => Flood(BiomeType.None));
        Assert.Empty(_found);
    }

    [Fact]
    public void Whoever_comes_late_sees_the_same_effects()
    {
        Begin("cat");
        var effects = Enum.GetValues<EffectType>().Where(static effect => effect != EffectType.None).ToArray();
        Try("effects", () => Array.ForEach(effects, effect => On<StatusSystem>(own => own.TriggerStartEffect(effect))), () => Array.ForEach(effects, effect => On<StatusSystem>(own => own.TriggerStopEffect(effect))));
        foreach (var consumable in _match.ServerSide.Run(static () => GameCore.Config.SkillsConfig.SkillObjects.Where(static skill => skill.Category is SkillCategory.Consumable or SkillCategory.MedKit).ToArray()))
            Try(consumable.Name, () => Consume(consumable));

        Assert.Empty(_found);
    }

    [Fact]
    public void Whoever_comes_late_sees_the_same_of_a_player_with_all_items()
    {
        using (var match = OpenMatch.Dedicated())
            Begin("cat", items: match.ServerSide.Run(static () => LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items.Select(static item => item.Key).ToArray()));

        foreach (var ground in new[] { BiomeType.Water, BiomeType.Ice, BiomeType.BushDefault })
            Try($"{ground}", () => Flood(ground), () => Flood(BiomeType.None));

        Try("special", Special);
        Try("wound", () => On<HealthController>(own => own.TakeDamage(own.CurrentHealth - 300, _victim, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false)));
        Assert.Empty(_found);
    }

    [Fact]
    public void Whoever_comes_late_sees_who_lies_on_the_ground()
    {
        Begin("cat", "trio");
        Try("down", () => _match.Kill([Own.SceneObject]), () => On<HealthController>(static own => own.Revive(own.SceneObject)));
        Assert.Empty(_found);
    }

    [Theory]
    [MemberData(nameof(Animals))]
    public void Nobody_goes_on_aiming_after_a_tap_or_without_a_player(string animal)
    {
        Begin(animal);
        Place();
        var own = $"#{Own.NetId}/";
        _ann.Do(static input => input.AutoAimInput(SpecialSlot));
        _match.Wait(6);
        Assert.False(IsAiming());

        Place();
        Aim();
        _ann.Side.Run(_ann.Client.Stop);
        _match.Wait(6);
        Assert.False(IsAiming());

        bool IsAiming() => Sight.Of(_bob, Stage, _bob, _cal).Any(part => part.Key.Contains(own, StringComparison.Ordinal) && part.Key.EndsWith("IsAiming", StringComparison.Ordinal) && part.Value == "True");
    }

    private void Begin(string animal, string mode = "solo", params string[] items)
    {
        _match = OpenMatch.Dedicated(gameMode: mode, animals: [animal, "frog", "lion"]);
        _match.Characters["ann"] = animal;
        _match.Profiles["ann"] = new GetPlayerProfileAnswer
        {
            CharacterUpgrade = new ProfileCharacterUpgrade { AchievedPrimalInstincts = new AchievedPrimalInstincts { Keys = { $"{animal}_instinct" } } },
            Items = new PlayerProfileItems { Items = { items.Select(static key => new PlayerProfileItem { Key = key, Level = 10 }) } },
        };
        (_bob, _cal, _ann) = (_match.Join("bob"), _match.Join("cal"), _match.Join("ann"));
        _match.Wait(5);
        _match.ServerSide.Run(() =>
        {
            var bots = _match.Referee.PlayersCollection.BotsInGame;
            _victim = bots[0];
            foreach (var bot in bots.Skip(1))
                Put(bot, -Away);

            foreach (var zone in Runtime.Current.Scenes.FindAll<RedZoneController>())
                zone.DamageModifier = 0;
        });
        foreach (var watcher in new[] { _bob, _cal })
            watcher.Side.Run(static () => Array.ForEach(["PlayerSounds", "WeaponSounds"], static bank => Runtime.Current.Get<AudioSystem>().LoadBankAsync(bank).Forget()));

        Go(_bob, Seat);
    }

    /// <summary>Compares what Bob and Cal see if Cal comes in the middle of an effect, and if he misses its end.</summary>
    private void Try(string effect, Action begin, Action? end = null)
    {
        Go(_cal, Away);
        Place();
        begin();
        Go(_cal, LateSeat);
        _match.Wait(0.6);
        Compare($"{effect}, came in the middle", end == null ? LongestEffect : Lasting);
        end?.Invoke();
        _match.Wait(end == null ? 1 : LongestEffect);

        Place();
        begin();
        _match.Wait(0.6);
        Go(_cal, Away);
        _match.Wait(1);
        end?.Invoke();
        _match.Wait(LongestEffect);
        Go(_cal, LateSeat);
        _match.Wait(0.6);
        Compare($"{effect}, missed the end", Lasting);
    }

    private void Compare(string when, double seconds)
    {
        var differing = new Dictionary<string, int>();
        for (var left = seconds; left > -Step; left -= Step)
        {
            _match.Wait(Step);
            var (early, late) = (Sight.Of(_bob, Stage, _bob, _cal), Sight.Of(_cal, Stage, _bob, _cal));
            foreach (var part in early.Keys.Union(late.Keys).Union(differing.Keys).ToArray())
            {
                var (seen, other) = (early.GetValueOrDefault(part, "nothing"), late.GetValueOrDefault(part, "nothing"));
                differing[part] = seen == other ? 0 : differing.GetValueOrDefault(part) + 1;
                if (differing[part] == (int)(Lasting / Step))
                    _found.Add($"{when}: {part}: {seen}, but {other}");
            }
        }
    }

    private void Place()
    {
        _match.ServerSide.Run(() =>
        {
            Put(Own.SceneObject, Stage);
            Put(_victim, Stage + Vector3.UnitZ * 1.8f);
            _victim.GetComponent<HealthController>()!.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: true);
        });
        foreach (var side in new[] { _match.ServerSide, _ann.Side })
            side.Run(() => side.Find(_ann.Own!).GetComponent<GameInventoryController>()!.ResetCooldown(SpecialSlot));

        _match.Wait(0.7);
    }

    /// <summary>Uses the special as the controls do.</summary>
    private void Special()
    {
        var direction = Aim();
        if (direction == null)
            return;

        _ann.Do(input =>
        {
            if (input.Behaviour!.GetComponent<GameInventoryController>()!.IsDynamicAimSkill(SpecialSlot))
                input.AddStopAimDynamicInput(SpecialSlot, canceled: false);
            else
                input.AddStopGenericAimingInput(SpecialSlot, cancelled: false);

            input.GenericInput(direction, SpecialSlot, canceled: false);
        });
    }

    /// <summary>Aims the special, and returns the direction; null for a special that begins without an aim.</summary>
    private Vector2? Aim()
    {
        var inventory = _ann.Own!.GetComponent<GameInventoryController>()!;
        if (!inventory.GetSkillInSlot(SpecialSlot)!.IsJoystickEnabled)
        {
            _ann.Do(static input => input.SpecialInputDown(null));
            return null;
        }

        var direction = Vector2.UnitY * 0.3f;
        for (var i = 0; i < 6; i++)
        {
            _ann.Do(input =>
            {
                if (inventory.IsDynamicAimSkill(SpecialSlot))
                    input.AddDynamicAimInput(direction, SpecialSlot, canceled: false, isDragging: true);
                else
                    input.GenericAimInput(direction, SpecialSlot, isCancelling: false, canUse: true);
            });
            _match.Wait(0.05);
        }

        return direction;
    }

    private void Arm() => On<GameInventoryController>(static inventory =>
    {
        foreach (var slot in new[] { InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon })
            inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot)).GetSkillProfile(SkillRarity.Epic)!, out _);
    });

    private void Consume(SkillObject consumable)
    {
        var slot = consumable.Category == SkillCategory.MedKit ? InventorySlotType.FirstMedKit : InventorySlotType.FirstConsumable;
        On<GameInventoryController>(own => own.AddSkillInSlot(slot, consumable.GetSkillProfile(SkillRarity.None)!));
        _match.Wait(0.2);
        _ann.Do(input => input.UseConsumableInput(slot, Vector2.UnitX));
    }

    private void Flood(BiomeType ground)
    {
        foreach (var side in new[] { _match.ServerSide, _ann.Side, _bob.Side, _cal.Side })
            side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, _ => new BiomeTuple(ground, 1)));

        _match.Wait(3);
    }

    private void On<T>(Action<T> action) where T : Component => _match.ServerSide.Run(() => action(Own.GetComponent<T>()!));

    private void Go(Visitor player, Vector3 place) => _match.ServerSide.Run(() => Put(_match.ServerSide.Find(player.Own!).SceneObject, place));

    private static void Put(SceneObject player, Vector3 place) => player.GetComponent<MovementController>()!.SyncWarp(place);
}
