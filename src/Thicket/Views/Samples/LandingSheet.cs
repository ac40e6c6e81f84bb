/*
 * Stages the lobby's landing map on top of an arena, in one of four variants chosen by name. Show
 * opens the arena, adds this behaviour to a new scene object and stores the variant in three
 * flags, which Start reads to fill the LandingView and its map. The deathmatch variant ends early
 * with two small teams; the others go on to fire, random positions, a path and stickers, and
 * infrared vision adds things lying about. Save lets the scene run for a while before it takes the
 * picture and reports layout problems.
 */
using System.Numerics;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Modes;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.WorldHud;
using Game.Platform.Geometry;
using Game.Platform.Loading;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>
/// Shows the lobby's map with a full room: "LandingMap", "LandingMap.Team" with the smaller area of team modes, "LandingMap.Deathmatch" with two
/// teams, or "LandingMap.Infrared" with the weapons and med-kits that players with infrared vision see.
/// </summary>
[View]
internal sealed partial class LandingSheet : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial PrestigeConfigObject Prestige { get; }

    private const int Players = 20;
    private const int Guards = 12;
    /// <summary>
    /// Passed to ShowReach, whose answer decides whether the view shows the player as running and
    /// the target as too far.
    /// </summary>
    private const float Reach = 70;
    private const int Things = 40;
    private static readonly string[] Duelists = ["cat", "gorilla", "panda", "lion"];

    private bool _hasInfrared, _isTeam, _isDeathmatch;

    public static bool Show(string name)
    {
        var (hasInfrared, isTeam) = (name.Equals("LandingMap.Infrared", StringComparison.OrdinalIgnoreCase), name.Equals("LandingMap.Team", StringComparison.OrdinalIgnoreCase));
        var isDeathmatch = name.Equals("LandingMap.Deathmatch", StringComparison.OrdinalIgnoreCase);
        // The name is checked first, so that an unknown one opens no arena. If the arena itself
        // cannot be shown, the name counts as not handled either.
        if ((!hasInfrared && !isTeam && !isDeathmatch && !name.Equals("LandingMap", StringComparison.OrdinalIgnoreCase)) || !ArenaVisit.Show(isDeathmatch ? "Arena" : "Island"))
            return false;

        // The flags are set right after the component is added and have to be in place before
        // Start runs, since Start picks the variant from them.
        var sheet = new SceneObject(name).AddComponent<LandingSheet>();
        (sheet._hasInfrared, sheet._isTeam, sheet._isDeathmatch) = (hasInfrared, isTeam, isDeathmatch);
        return true;
    }

    /// <summary>Waits until the arena's picture is there.</summary>
    public void Save(IRenderDevice device, string file)
    {
        // Advances 200 frames of a sixtieth of a second, about 3.3 seconds of game time.
        for (var i = 0; i < 200; i++)
            Runtime.Current.Frame(1 / 60.0);

        Screenshot.Save(device, file);
        foreach (var problem in LayoutReview.Run())
            Console.Error.WriteLine(problem);
    }

    protected override void Start()
    {
        // The factory is discarded; the call is made only for what it sets up on the way.
        _ = MatchProgram.CreateFactory(new LoadProgressMap());
        // The view has to be in the scene by now, brought along by the arena; otherwise the next
        // line throws.
        var view = Runtime.Current.Scenes.FindFirst<LandingView>()!;
        view.Enabled = false;
        (view.Seconds, view.Waited, view.Players, view.Tip) = (17, 13, Players + Guards, Localize(_isDeathmatch ? "tip_matchmaking_8" : "tip_matchmaking_14"));
        (view.Mode, view.Trophies) = (SampleScreens.LogIn().Config.GameModeConfig.GetGameMode(_isDeathmatch ? GameModeType.Deathmatch : GameModeType.Solo, null), 64);
        view.Transform.Find("screen")!.SceneObject.SetActive(true);
        Sprite? FaceOf(string animal) => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.GetCharIcon(animal);
        (view.Mates, view.Rivals) = (
            [new LobbyFace(FaceOf("cat"), Prestige[PrestigeTitle.GrandMaster5].PreMatchFrame, IsLeader: true), new LobbyFace(FaceOf("gorilla"), Prestige[PrestigeTitle.GrandMaster2].PreMatchFrame, IsOwn: true), .. Enumerable.Repeat(new LobbyFace(null), 3)],
            [new LobbyFace(FaceOf("panda"), Prestige[PrestigeTitle.GrandMaster3].PreMatchFrame), new LobbyFace(FaceOf("lion")), .. Enumerable.Repeat(new LobbyFace(null), 3)]);
        var map = view.GetComponentInChildren<MatchmakingMapView>()!;
        if (_isDeathmatch)
        {
            (view.ModeType, view.CanChoose, view.Players) = (GameModeType.Deathmatch, false, Duelists.Length);
            // The first two animals stand at x = -36 and the others at 36, each pair at y = 0 and
            // 14. The mask 0b11 marks indexes 0 and 1, cat and gorilla, as the own team, and
            // ownIndex 1 is the gorilla, in line with the IsOwn face among the mates above.
            map.UpdatePositions([.. Duelists.Select(static (animal, i) => new LandingPositionData(animal, 0, IsSubscriber: false, PrestigeTitle.None, new Vector2(i < 2 ? -36 : 36, i % 2 * 14)))], [], ownIndex: 1, teamIndexes: 0b11);
            return;
        }

        var fire = Assets.Load<RedZoneData>(_isTeam ? "TeamZone" : "SurvivalZone")!;
        // Foresees the same fire at two moments, after 0.1 and after 10 seconds, for the map to
        // show both.
        map.ShowFire(RedZoneCourse.Foresee(fire, seconds: 0.1f), RedZoneCourse.Foresee(fire, seconds: 10));
        view.HasFire = true;
        // One source serves the positions first and the infrared things afterwards, so an
        // additional draw in between shifts whatever is drawn later.
        var random = new RandomSource(4);
        string[] animals = [.. Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Select(static animal => animal.Key)];
        LandingPositionData Draw(string animal, PrestigeTitle title = PrestigeTitle.None) => new(animal, 0, title != PrestigeTitle.None, title, GeometryUtils.RandomPointInCircle(Vector2.Zero, 130, random));
        // Animals repeat when there are fewer than 20. Titles follow the index: players 0 and 1
        // get value 0, player 2 gets 1, and so on, with None once the enum has no such value. One
        // unique guard and 11 plain ones make up the 12. The mask 0b111 << 3 marks indexes 3 to 5
        // as the team, which must include ownIndex 4.
        map.UpdatePositions(
            [.. Enumerable.Range(0, Players).Select(i => Draw(animals[i % animals.Length], (PrestigeTitle)Math.Max(0, i - 1) is var title && Enum.IsDefined(title) ? title : PrestigeTitle.None))], [Draw("guard_unique"), .. Enumerable.Range(1, Guards - 1).Select(_ => Draw("guard"))], ownIndex: 4, teamIndexes: 0b111 << 3);
        map.DrawPath(GeometryUtils.CreatePathWithCorners([new(-30, -20), new(10, 30), new(70, 60)]));
        // Starts from the first corner of the path above, so the two have to be moved together.
        view.IsRunning = view.IsTooFar = map.ShowReach(new Vector2(-30, -20), Reach);
        if (_hasInfrared)
            LayThings(map.GetComponentInChildren<MatchmakingInfraredVision>()!, random);

        map.ShowStickers([new LandingStickerData(3, "team_ok"), new LandingStickerData(9, "default_type1")]);
    }

    private static void LayThings(MatchmakingInfraredVision infrared, RandomSource random)
    {
        // Med-kits are taken in any rarity, weapons only if they come as rare. The icon below uses
        // the last rarity listed for the skill, which need not be the rare one.
        SkillObject[] things = [.. Assets.Load<SkillsConfigObject>("SkillsConfigData")!.SkillObjects.Where(static skill => skill.Category == SkillCategory.MedKit || (skill.Category.IsWeaponSkill() && skill.HasRarity(SkillRarity.Rare)))];
        // Cycles through the skills until 40 things lie on the map, each with its own index as id.
        // At least one skill must pass the filter, or the remainder divides by zero.
        for (var i = 0; i < Things; i++)
            infrared.Show((uint)i, things[i % things.Length].GetInfraredIcon(things[i % things.Length].Rarity[^1]), GeometryUtils.RandomPointInCircle(Vector2.Zero, 130, random));
    }
}
