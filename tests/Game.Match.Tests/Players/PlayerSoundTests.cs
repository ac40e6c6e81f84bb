/*
 * Runs a dedicated match with ann, and in some tests bob, and listens to the audio system on ann's
 * side. Skills, damage and warps are set off on the server, while effects, visibility and calls to
 * the sound controller are mostly made directly on ann's side. The match must then be given time
 * with Wait so that the consequences arrive. Count measures how often a sound starts, and
 * IsPlaying suffices where only its presence matters.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Platform.Assets;
using Game.Platform.Sound;

namespace Game.Match.Tests.Players;

/// <summary>The sounds of a player's weapons and armour.</summary>
public sealed class PlayerSoundTests : IDisposable
{
    /// <summary>
    /// xUnit creates and disposes the class for each case, so a match and its sounds serve one case
    /// only.
    /// </summary>
    private readonly OpenMatch _match = OpenMatch.Dedicated(animals: ["frog", "lion", "peacock"]);
    private readonly Visitor _ann;
    private readonly AudioSystem _audio;

    public PlayerSoundTests()
    {
        _ann = _match.Join("ann");
        _match.Wait(5); // from then on she can be hurt
        // Runtime.Current depends on the side that is running, so the audio system is fetched
        // inside Run; the tests then question it from outside.
        _audio = _ann.Side.Run(static () => Runtime.Current.Get<AudioSystem>());
        _ann.Side.Run(() =>
        {
            foreach (var bank in new[] { "WeaponSounds", "PlayerSounds" })
                _audio.AddBank(bank, Runtime.Current.Get<AssetDatabase>().Load<AudioBank>(bank)!).Forget();
        });
    }

    public void Dispose() => _match.Dispose();

    [Fact]
    public void Each_arrow_of_a_salvo_is_heard_even_if_another_salvo_was_shortly_before()
    {
        OnServer<GameInventoryController>(static inventory => Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Epic)!, out _)));
        // The server has added the skill, and the wait lets it reach ann's side, where the slot is
        // looked up.
        _match.Wait(1);
        var slot = _ann.Side.Run(() => _ann.Own!.GetComponent<GameInventoryController>()!.GetSlotsWithCategory(SkillCategory.Bow).First());
        // Both salvos have to fall into the same range: the second one shows that sounds played
        // shortly before do not swallow its arrows.
        for (var salvo = 0; salvo < 2; salvo++)
        {
            _ann.Do(input => input.FireWeapon(Vector2.UnitY, slot, isCancelled: false));
            Assert.InRange(Count("QuickArrow", seconds: 4), 6, 12);
        }
    }

    /// <summary>
    /// Fuse counts once because Count stops the sound as soon as it hears it, and it must not start
    /// again.
    /// </summary>
    [Theory]
    [InlineData("BombBounce", 3)]
    [InlineData("Fuse", 1)]
    public void A_thrown_bomb_is_heard_when_it_bounces_and_burns(string sound, int times)
    {
        OnServer<GameInventoryController>(static inventory => Assert.True(inventory.AddSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bomb).GetSkillProfile(SkillRarity.Epic)!, out _)));
        _match.Wait(1);
        var slot = _ann.Side.Run(() => _ann.Own!.GetComponent<GameInventoryController>()!.GetSlotsWithCategory(SkillCategory.Bomb).First());
        _ann.Do(input => input.FireWeapon(Vector2.UnitY, slot, isCancelled: false));
        Assert.Equal(times, Count(sound, seconds: 3));
    }

    [Fact]
    public void Armour_is_heard_when_it_takes_a_hit()
    {
        // The shield of 500 outlasts the damage of 100, so what is heard is the hit and not the
        // loss of the shield.
        OnServer<HealthController>(static health => health.SetShield(500, ChangeHealthOrigin.ShieldConsumable, infinite: false, skipSound: false, overrideAmount: true));
        _match.Wait(1);
        OnServer<HealthController>(static health => health.TakeDamage(100, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        Assert.Equal(1, Count("ShieldHit", seconds: 0.5f));
    }

    /// <summary>Players cross the edge of the fire all the time, mostly without protection.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(100, 1)]
    public void The_end_of_a_protection_from_fire_is_heard_only_after_one(int immunityTicks, int times)
    {
        _ann.Side.Run(() =>
        {
            SoundsManager.Instance!.Setup(new ContentAssets());
            // With 0 immunity ticks she enters unprotected and leaves in silence; with 100 the end
            // is heard once.
            Sounds().EnterRedZone(redZoneTicks: 10, immunityTicks);
        });
        _match.Wait(0.2);
        _ann.Side.Run(() => Sounds().ExitRedZone());
        Assert.Equal(times, Count("FireProofEnds", seconds: 0.5f));

        PlayerSoundController Sounds() => _ann.Own!.GetComponent<PlayerSoundController>()!;
    }

    /// <summary>A tiger's instinct ends with each boost, also if no attack has woken it.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void The_end_of_an_instinct_is_heard_only_if_it_had_begun(bool hasBegun, int times)
    {
        IPrimalRenderer sounds = _ann.Own!.GetComponent<PlayerSoundController>()!;
        _ann.Side.Run(() =>
        {
            if (hasBegun)
                sounds.EffectStarted();

            sounds.EffectEnd();
        });
        Assert.Equal(times, Count("InstinctEnds", seconds: 0.5f));
    }

    [Fact]
    public void Who_falls_does_not_go_on_diving()
    {
        _ann.Side.Run(() => _audio.Post("Bubbling", _ann.Own!.SceneObject));
        _match.Wait(1);
        // The sound still plays after a second, so its silence after the kill comes from the fall
        // and not from its own end.
        Assert.True(_audio.IsPlaying("Bubbling"));
        _match.Kill([_match.ServerSide.Find(_ann.Own!).SceneObject]);
        _match.Wait(1);
        Assert.False(_audio.IsPlaying("Bubbling"));
    }

    [Fact]
    public void Whoever_slides_out_of_sight_does_not_go_on_scraping_there()
    {
        var bob = _match.Join("bob");
        _match.Wait(1);
        var shown = _ann.Side.Run(() => _ann.Side.Find(bob.Own!));
        _ann.Side.Run(() => shown.SceneObject.StartEffect(EffectType.Slide));
        _match.Wait(0.5);
        Assert.True(_audio.IsPlaying("BellySlide"));

        // Bob is hidden on ann's side while the slide lasts, and the slide ends only afterwards.
        // The sound must stop although that end happens out of sight.
        _ann.Side.Run(() => shown.GetComponent<VisibilityController>()!.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass }));
        _match.Wait(0.5);
        _ann.Side.Run(() => shown.SceneObject.StopEffect(EffectType.Slide));
        _match.Wait(0.5);
        Assert.False(_audio.IsPlaying("BellySlide"));
    }

    [Fact]
    public void Whoever_hides_aims_silently()
    {
        var bob = _match.Join("bob");
        _match.Wait(1);
        var (shown, bush) = (_ann.Side.Run(() => _ann.Side.Find(bob.Own!)), new VisibilityConfig { Type = VisibilityType.Grass });
        var bow = _ann.Side.Run(static () => GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Epic)!);
        _match.ServerSide.Run(() => _match.ServerSide.Find(bob.Own!).GetComponent<GameInventoryController>()!.AddSkill(bow, out _));
        _ann.Side.Run(() => shown.GetComponent<VisibilityController>()!.InjectConfiguration(bush));
        // The hidden case has to come first: this test does not stop a BowDraw once it has begun,
        // so in the other order it could still be playing here.
        Assert.False(IsHeardToAim());

        _ann.Side.Run(() => shown.GetComponent<VisibilityController>()!.RemoveConfiguration(bush.Id));
        Assert.True(IsHeardToAim());

        bool IsHeardToAim()
        {
            // The wait lets the added bow and the change of visibility take effect before he aims.
            _match.Wait(0.5);
            _ann.Side.Run(() => shown.GetComponent<PlayerSoundController>()!.UpdateAimRotation(bow, Vector2.UnitY, isCancelling: false));
            return _audio.IsPlaying("BowDraw");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_animal_greets_whoever_comes_unless_it_hides(bool isHidden)
    {
        _match.Characters["bob"] = "peacock";
        var bob = _match.Join("bob");
        _match.Wait(1);
        // Ann is taken 100 units away until bob no longer exists on her side. Coming back to a
        // distance of 5 makes him appear anew, which is the moment of the greeting.
        Go(100);
        _match.Wait(2);
        Assert.Null(_ann.Side.TryFind(bob.Own!));
        Go(5);
        // Short steps notice bob soon after he appears, so that he can be hidden before he calls.
        Patience.Until(() => _ann.Side.TryFind(bob.Own!).Exists(), () => _match.Wait(0.05));

        if (isHidden)
            _ann.Side.Run(() => _ann.Side.Find(bob.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass }));

        // The call may begin and end within the second, so 20 looks, 0.05 s apart, are joined
        // instead of taking one at the end.
        var isHeard = false;
        for (var i = 0; i < 20; i++)
        {
            _match.Wait(0.05);
            isHeard |= _audio.IsPlaying("PeacockCall");
        }

        Assert.NotEqual(isHidden, isHeard);

        void Go(float distance) => OnServer<MovementController>(own => own.SyncWarp(_match.ServerSide.Find(bob.Own!).Transform.Position + new Vector3(distance, 0, 0)));
    }

    [Fact]
    public void A_critical_hit_on_somebody_who_hides_is_heard()
    {
        var bob = _match.Join("bob");
        _match.Wait(1);
        var bush = new VisibilityConfig { Type = VisibilityType.Grass, SetVisibleAfterAction = true };
        // Each side has its own visibility controller for bob, so the same bush is set on all of
        // them. The check of IsHeard then confirms that he is silent before the hit.
        foreach (var side in _match.Sides)
            side.Run(() => side.Find(bob.Own!).GetComponent<VisibilityController>()!.InjectConfiguration(bush));

        _match.Wait(6);
        Assert.False(_ann.Side.Run(() => _ann.Side.Find(bob.Own!).GetComponent<PlayerSoundController>()!.IsHeard));
        _match.ServerSide.Run(() => _match.ServerSide.Find(bob.Own!).GetComponent<HealthController>()!.TakeDamage(
            50, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: true));
        _match.Wait(0.2);
        Assert.True(_audio.IsPlaying("Critical"));
    }

    [Fact]
    public void A_peacock_that_loses_its_pride_in_hiding_whimpers_afterwards()
    {
        _match.Characters["bob"] = "peacock";
        var bob = _match.Join("bob");
        _match.Wait(1);
        var (shown, bush) = (_ann.Side.Run(() => _ann.Side.Find(bob.Own!)), new VisibilityConfig { Type = VisibilityType.Grass });
        _ann.Side.Run(() => shown.GetComponent<VisibilityController>()!.InjectConfiguration(bush));
        _match.Wait(0.5);
        // The posture changes while bob is hidden and has to be remembered, since the hit that
        // brings out the whimper comes after he has left the bush.
        _ann.Side.Run(() => shown.SceneObject.StartPassive(new SpecialProperties($"{PeacockPosture.Shameful}")));
        _ann.Side.Run(() => shown.GetComponent<VisibilityController>()!.RemoveConfiguration(bush.Id));
        _match.Wait(0.5);
        _ann.Side.Run(() => shown.GetComponent<PlayerSoundController>()!.OnReceiveHit(new HitData(
            1, 1, 1, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, StatusShootArray: null)));
        Assert.True(_audio.IsPlaying("PeacockWhimper"));
    }

    /// <summary>
    /// The action gets the component of ann's counterpart on the server and not the one on her own
    /// side.
    /// </summary>
    private void OnServer<T>(Action<T> action) where T : Component => _match.ServerSide.Run(() => action(_match.ServerSide.Find(_ann.Own!).GetComponent<T>()!));

    /// <summary>Counts how often a sound starts within the seconds.</summary>
    private int Count(string sound, float seconds)
    {
        var count = 0;
        for (; seconds > 0; seconds -= 0.05f)
        {
            // A step that finds the sound counts it and stops all sounds, so one long sound is not
            // counted again. Two starts within the same 0.05 s count as one, and a sound shorter
            // than a step can be missed. Four seconds make about 80 steps.
            _match.Wait(0.05);
            if (!_audio.IsPlaying(sound))
                continue;

            count++;
            _audio.StopAll();
        }

        return count;
    }
}
