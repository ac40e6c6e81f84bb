/*
 * Lets Ann shoot at Ben in a match with a dedicated server and compares what the server and both
 * players know. The constructor joins both, places them 6 units apart and arms Ann on the server,
 * then waits so that the players' sides catch up. xUnit creates the class anew for each test case,
 * so each one has its own match, which Dispose ends.
 */
using System.Numerics;
using Engine;
using Game.Match.Attacks;
using Game.Match.Characters;
using Game.Match.Core;
using Game.Match.Health;
using Game.Match.Input;
using Game.Tests.Match.Flow;

namespace Game.Tests.Match.Attacks;

/// <summary>Players of a whole match who shoot at each other.</summary>
public sealed class ProjectileTests : IDisposable
{
    private const InventorySlotType Bow = InventorySlotType.FirstWeapon;
    private const InventorySlotType Spear = InventorySlotType.ThirdWeapon;

    private readonly OpenMatch _match = OpenMatch.Dedicated();
    private readonly Visitor _ann;
    private readonly Visitor _ben;

    public ProjectileTests()
    {
        _ann = _match.Join("Ann");
        _ben = _match.Join("Ben");
        Place(_ann, Vector3.Zero);
        Place(_ben, new Vector3(0, 0, 6));
        Give(_ann, SkillCategory.Bow);
        Give(_ann, SkillCategory.Spear);
        _match.Wait(1);
    }

    [Theory]
    [InlineData(Bow)]
    [InlineData(Spear)]
    public void A_tap_hits_who_is_near_on_all_sides(InventorySlotType weapon)
    {
        var before = HealthOf(_ben, _match.ServerSide);
        _ann.Do(input => input.AutoAimInput(weapon));
        // Looks for a shot on Ben's side up to 20 times, 0.05 seconds apart, and stops at the
        // first one. A single look after a fixed wait could miss the short flight.
        Assert.Contains(Enumerable.Range(0, 20), _ =>
        {
            _match.Wait(0.05);
            return CountShots(_ben.Side) > 0;
        });
        _match.Wait(4);
        // Ben has to be hurt but still alive.
        Assert.InRange(HealthOf(_ben, _match.ServerSide), 1, before - 1);
        Assert.Equal(HealthOf(_ben, _match.ServerSide), HealthOf(_ben, _ann.Side));
        Assert.Equal(HealthOf(_ben, _match.ServerSide), HealthOf(_ben, _ben.Side));
        Assert.All([_match.ServerSide, _ann.Side, _ben.Side], static side => Assert.Equal(0, CountShots(side)));
        Assert.Empty(_match.Errors);
    }

    [Fact]
    public void A_shot_past_someone_and_one_from_too_far_away_hurt_nobody()
    {
        var before = HealthOf(_ben, _match.ServerSide);
        // Ben stands along Z, so a shot along X passes him.
        _ann.Do(input => input.ShootInput(Vector2.UnitX, Spear, canceled: false));
        _match.Wait(5);
        Place(_ben, new Vector3(0, 0, 30));
        _match.Wait(1);
        // The aim's Y is the world's Z, so this shot flies towards Ben, who is now 30 units away
        // and out of reach.
        _ann.Do(input => input.ShootInput(Vector2.UnitY, Spear, canceled: false));
        _match.Wait(3);
        Assert.Equal(before, HealthOf(_ben, _match.ServerSide));
    }

    public void Dispose() => _match.Dispose();

    private static int CountShots(MatchSide side) => side.Run(static () => Runtime.Current.Scenes.FindAll<ProjectileController>().Length);

    /// <summary>
    /// Reads the health from the given side's own copy of the player, which shows whether the
    /// damage was synchronised.
    /// </summary>
    private static int HealthOf(Visitor player, MatchSide side) =>
        side.Run(() => side.Find(player.Own!).GetComponent<HealthController>()!.CurrentHealth);

    /// <summary>
    /// Moves the player on the server, so callers have to wait before the other sides know the new
    /// place.
    /// </summary>
    private void Place(Visitor player, Vector3 place) =>
        _match.ServerSide.Run(() => _match.ServerSide.Find(player.Own!).GetComponent<MovementController>()!.SyncWarp(place));

    private void Give(Visitor player, SkillCategory category) => _match.ServerSide.Run(() =>
    {
        var skill = GameCore.Config.SkillsConfig.SkillConfigObject!.SkillObjects.Find(skill => skill.Category == category)!;
        Assert.True(_match.ServerSide.Find(player.Own!).GetComponent<GameInventoryController>()!.AddSkill(skill.GetSkillProfile(SkillRarity.Uncommon)!, out _));
    });
}
