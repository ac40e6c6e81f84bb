/*
 * Checks what a member of a team sees of his mates and rivals: arrows at the screen's edge, icons
 * on the map, the card of his death and the messages about who is down or has won. Most tests
 * build a HudMatch, change players inside match.Ann.Side.Run, let simulated time pass with Wait
 * and then read the objects or texts on the screen. Tests on OpenMatch.Dedicated keep server and
 * client apart, so they move or kill players on the server and read the view on the client's side.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Match.Teams;
using Game.Match.Tests.Flow;
using Game.Match.WorldHud;
using Game.Screens.Hud;
using Protos;

namespace Game.Screens.Tests.Hud;

public sealed class TeamTests
{
    /// <summary>
    /// Names of the screen parts that an arrow must not cover; the test of the arrow's place looks
    /// up each one and compares it with all graphics inside.
    /// </summary>
    private static readonly string[] Shown = ["weapons", "pockets", "pings", "news", "topBar"];

    /// <summary>
    /// The mate is warped 30 units along X, so that his arrow stands far to the right, and the same
    /// heart is read before and after his fall.
    /// </summary>
    [Fact]
    public void A_fallen_team_mate_turns_red_on_the_map_and_his_arrow_bears_a_heart()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mate = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).First(member => member != own.SceneObject);
        match.Ann.Side.Run(() => mate.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(30, 0, 0)));
        match.Wait(0.5);
        // No icon may be red before the kill, or the single red one afterwards would prove
        // nothing.
        Assert.DoesNotContain(match.Root.GetComponentsInChildren<MinimapIcon>(), IsRed);
        // The horizontal position picks out the arrow on the right, which is the side the mate was
        // sent to.
        var arrow = match.Root.GetComponentsInChildren<TeamArrow>().First(static arrow => arrow.RectTransform.AnchoredPosition.X > 1101);
        var heart = arrow.Transform.Find("healIndicator")!.SceneObject;
        Assert.False(heart.ActiveSelf);

        match.Kill(mate, null);
        // IsDead is already true after the blow that knocks a player down, before DoOnDieLogic has
        // run.
        Assert.True(mate.GetComponent<HealthController>()!.IsDead());
        Assert.Single(match.Root.GetComponentsInChildren<MinimapIcon>(), IsRed);
        Assert.True(heart.ActiveSelf);
    }

    /// <summary>
    /// Both mates stand one unit from the player and so bring up no arrows of their own. The pings
    /// lie on opposite sides, at -30 and 30, so the side of the one arrow tells whose ping it
    /// follows.
    /// </summary>
    [Fact]
    public void An_arrow_points_to_the_ping_of_a_mate_but_not_to_ones_own_until_its_pin_is_gone()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mates = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).Where(member => member != own.SceneObject).ToArray();
        match.Ann.Side.Run(() =>
        {
            Array.ForEach(mates, mate => mate.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + Vector3.UnitX));
            Ping(own.NetId, -30);
            Ping(mates[0].GetComponent<PlayerController>()!.NetId, 30);
        });
        match.Wait(0.5);
        var arrow = Assert.Single(match.Root.GetComponentsInChildren<TeamArrow>());
        Assert.True(arrow.Face.Exists() && arrow.Ring.R > 0.9f && arrow.RectTransform.AnchoredPosition.X > 1100);

        // With the half second above, 3.5 seconds have passed, and the pings of 180 ticks are gone
        // with their arrow.
        match.Wait(3);
        Assert.Empty(match.Root.GetComponentsInChildren<TeamArrow>());

        // Must be called inside Side.Run, because GameCore.Instance has to be that of the client's
        // runtime. The creator's id is what tells one's own ping from that of a mate.
        void Ping(uint creator, float x)
        {
            var ping = GameCore.Instance!.SceneObjectFactory.Instantiate<TeamNotificationController>();
            ping.Transform.Position = own.Transform.Position + new Vector3(x, 0, 0);
            ping.Setup(creator, NotifyTeamType.Enemy, ticksDuration: 180);
        }
    }

    /// <summary>The titles of drops cover team mates and fallen players, so that they stay legible.</summary>
    [Fact]
    public void Only_opponents_who_can_fight_are_to_be_seen_behind_titles()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mate = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).First(member => member != own.SceneObject);
        // With strongOnly off, the bot must not count as a team mate in the wider sense either.
        var rival = match.Bots.First(bot => !match.Referee.TeamManager.IsSameTeam(bot.GetComponent<PlayerController>()!.NetId, own.NetId, strongOnly: false));
        Assert.Equal((false, true), (IsMinded(mate), IsMinded(rival)));
        match.Kill(rival, null);
        Assert.False(IsMinded(rival));

        // Puts the player in question 3 units away and the other bots 40, so that nobody else
        // stands at the tested spot. The player must be one of match.Bots, or he is not moved at
        // all.
        bool IsMinded(SceneObject player)
        {
            match.Ann.Side.Run(() =>
            {
                foreach (var bot in match.Bots)
                    bot.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(bot == player ? 3 : 40, 0, 0));
            });
            // The cover needs some frames to take in the new places before it is asked.
            match.Wait(0.15);
            return match.Ann.Side.Run(() =>
            {
                // The feet are turned into viewport coordinates and tested with a tiny rectangle,
                // so a hit means this very player and not a neighbour.
                var feet = Camera.Main!.WorldToViewportPoint(player.Transform.Position).AsVector2();
                return match.Runtime.Get<PictureCover>().HasOpponent(new Rect(feet, new Vector2(0.001f)));
            });
        }
    }

    /// <summary>
    /// Fells the player and then his mates one after the other. The team must count as fighting on
    /// before each mate falls and as beaten after the last.
    /// </summary>
    [Fact]
    public void The_card_of_ones_death_says_for_how_long_the_team_fights_on()
    {
        using var match = new HudMatch("trio");
        var (own, card) = (match.Ann.Own!.SceneObject, match.Find<GameplayDeathView>());
        // The array keeps the list of mates as it was before the first death, whatever the team
        // manager drops later.
        var mates = match.Referee.TeamManager.GetTeamObjects(match.Ann.Own!.NetId, strongOnly: true).Where(member => member != own).ToArray();
        Fell(own);
        Assert.True(card.IsShown);
        Assert.Contains("Your place", match.Texts);
        Assert.Contains("Your team fights on!", match.Texts);
        foreach (var mate in mates)
        {
            Assert.True(card.TeamFightsOn);
            Fell(mate);
            match.Ann.Side.Run(card.Continue);
        }

        // The player does not see the card any more, but watches others.
        match.Wait(1);
        Assert.False(card.TeamFightsOn);
        // The place is one behind the teams still alive: with 5 of them left, the team finished
        // sixth.
        Assert.Contains($"Your team finished #{match.Referee.TeamManager.AliveTeamsCount + 1}", match.Texts);

        // The first blow only knocks the player down.
        void Fell(SceneObject player)
        {
            match.Kill(player, null);
            // Finishes the death that Kill began, without waiting for the player to bleed out. A
            // player whose HealthController is missing by then is passed over.
            match.Ann.Side.Run(() => player.GetComponent<HealthController>()?.DoOnDieLogic());
            match.Wait(3);
        }
    }

    /// <summary>Clients of a match server create the card before they know the teams.</summary>
    [Fact]
    public void The_place_on_the_card_is_that_of_the_player_and_not_of_the_team()
    {
        // The order is the point here: the client connects but is held in loading, the card is
        // created, and then loading finishes, so the teams arrive after the card exists.
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        var ann = match.Announce("ann");
        ann.LoadsSlowly = true;
        ann.Connect();
        match.Wait(1);
        ContentTypes.Include(typeof(GameplayView).Assembly);
        var card = ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate().GetComponentInChildren<GameplayDeathView>(includeInactive: true)!);
        ann.FinishLoading();
        match.Wait(1);
        ann.Side.Run(() => card.Setup(currentPlace: 16, fighters: 28, static () => { }));
        match.Wait(0.1);
        // Compares the key of the text and not its wording, so the test does not depend on a
        // translation.
        Assert.Contains(card.GetComponentsInChildren<Text>(), static text => text.Key == "death_own_place");
    }

    /// <summary>In a team, the killer may have left long before the player bleeds to death.</summary>
    [Fact]
    public void The_card_of_ones_death_knows_a_killer_who_has_gone_out_of_view()
    {
        using var match = OpenMatch.Dedicated();
        // Must be set before bob joins, so that his level 4 item is known to the match and can be
        // found on the card at the end.
        match.Profiles["bob"] = new GetPlayerProfileAnswer { Items = new PlayerProfileItems { Items = { new PlayerProfileItem { Key = "bomb_fuel", Level = 4 } } } };
        var ann = match.Join("ann");
        ContentTypes.Include(typeof(GameplayView).Assembly);
        var card = ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate().GetComponentInChildren<GameplayDeathView>(includeInactive: true)!);
        match.Join("bob");
        match.WaitForStart();
        var (own, killer) = (Find("ann"), Find("bob"));
        Go(own.Transform.Position + Vector3.UnitX);
        // The client must have known the killer once; the next step then shows that he is gone
        // from its side, although the server still has him.
        Assert.NotNull(ann.Side.TryFind(killer));
        Go(own.Transform.Position + new Vector3(100, 0, 0));
        Assert.Null(ann.Side.TryFind(killer));

        match.Kill([own.SceneObject], killer.SceneObject);
        match.Wait(1);
        // The client has no object for bob at this moment, so his name, id and items must reach
        // the card by another way.
        Assert.Equal(("bob", 4), (card.KillerName, Assert.Single(card.Items.Items).Level));
        Assert.NotEmpty(card.KillerId);

        PlayerController Find(string name) => match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject(name)!.GetComponent<PlayerController>()!;

        // Warps the killer on the server and gives the client two seconds to gain or lose sight of
        // him.
        void Go(Vector3 place)
        {
            match.ServerSide.Run(() => killer.GetComponent<MovementController>()!.SyncWarp(place));
            match.Wait(2);
        }
    }

    [Fact]
    public void The_last_one_of_a_team_is_promised_neither_help_nor_health()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!.SceneObject;
        // The mates are copied to an array first, since each kill may change the team that is
        // being walked through.
        foreach (var mate in match.Referee.TeamManager.GetTeamObjects(match.Ann.Own!.NetId, strongOnly: true).Where(member => member != own).ToArray())
            match.Kill(mate, null);

        // The damage is large enough to fell the player at once, and no invincibility can hold it
        // off.
        match.Ann.Side.Run(() => own.GetComponent<HealthController>()!.TakeDamage(1_000_000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        // Looks 20 times within one second, so that a message or bar which flashes up briefly is
        // caught as well.
        for (var i = 0; i < 20; i++)
        {
            match.Wait(0.05);
            Assert.DoesNotContain("You're down!", match.Texts);
            // The health bar counts as visible when it is active and no canvas group above it has
            // an alpha of 0. Without any such group it counts as visible too.
            Assert.False(match.Find<Slider>("health") is { SceneObject.ActiveInHierarchy: true } health && health.GetComponentInParent<CanvasGroup>() is not { Alpha: 0 });
        }
    }

    /// <summary>
    /// The player is dead in both cases, and the list of winners passed to FinishMatch alone
    /// decides between the titles and the music.
    /// </summary>
    [Theory]
    [InlineData(true, "YOUR TEAM WINS!", "VictoryMusic")]
    [InlineData(false, "ANOTHER TEAM WINS!", "DefeatMusic")]
    public void Whoever_has_fallen_reads_and_hears_whose_team_has_won(bool isOwnTeam, string title, string music)
    {
        using var match = new HudMatch("trio");
        match.LoadSounds();
        var own = match.Ann.Own!;
        // Taken before the player falls, so that the winners do not depend on how the team list
        // changes with his death.
        PlayerController[] mates = [.. match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).Where(member => member != own.SceneObject).Select(static mate => mate.GetComponent<PlayerController>()!)];
        // Two bots from outside the team. The query is lazy and runs when it is spread into the
        // winners, which happens in the case of a defeat.
        var others = match.Bots.Select(static bot => bot.GetComponent<PlayerController>()!).Except(mates).Take(2);
        match.Kill(own.SceneObject, null);
        match.Ann.Side.Run(() => own.GetComponent<HealthController>()!.DoOnDieLogic());
        match.Wait(3);
        match.Ann.Side.Run(() => match.Referee.FinishMatch(isOwnTeam ? mates : [.. others], [], mvpNetId: 0));
        match.Wait(2);
        Assert.Equal(title, match.Find<GameplayWinnerView>().Title);
        Assert.True(match.Runtime.Get<AudioSystem>().IsPlaying(music));
    }

    /// <summary>
    /// The player has to die fully and leave his card before he watches others; then one mate goes
    /// through both stages, and the message must follow from down to knocked out.
    /// </summary>
    [Fact]
    public void Whoever_watches_reads_who_of_the_team_falls_and_dies()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mate = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).First(member => member != own.SceneObject);
        match.Kill(own.SceneObject, null);
        match.Ann.Side.Run(() => own.GetComponent<HealthController>()!.DoOnDieLogic());
        match.Wait(4);
        match.Ann.Side.Run(match.Find<GameplayDeathView>().Continue);
        match.Wait(0.1);
        match.Kill(mate, null);
        // The texts are joined because the phrase is looked for as a part, with whatever name
        // stands before it.
        Assert.Contains("is down!", string.Concat(match.Texts));
        match.Ann.Side.Run(() => mate.GetComponent<HealthController>()!.DoOnDieLogic());
        match.Wait(0.3);
        Assert.Contains("was knocked out!", string.Concat(match.Texts));
        // The news of the death must replace that of the fall and not stand beside it.
        Assert.DoesNotContain("is down!", string.Concat(match.Texts));
    }

    /// <summary>A player who reconnects as a spectator watches a team mate.</summary>
    [Fact]
    public void Whoever_comes_back_after_his_fall_reads_the_same()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        // Set before anyone leaves, so that ann's return is treated as that of a spectator.
        match.ServerSide.Run(static () => Runtime.Current.Get<ServerDefines>().ReconnectAsSpectator = true);
        var ann = match.Join("ann");
        match.Wait(1);
        // Stops the client only; the player object stays on the server, where it is found and
        // felled below.
        ann.Side.Run(ann.Client.Stop);
        match.Wait(0.5);
        var teams = match.Referee.TeamManager;
        var own = match.Referee.PlayersCollection.RealPlayersPool.GetPlayerObject("ann")!;
        SceneObject[] mates = [.. teams.GetTeamObjects(own.GetComponent<PlayerController>()!.NetId, strongOnly: true).Where(member => member != own)];
        Fell(own);
        // One of the two mates stays alive, so there is somebody to watch and the team has no
        // final place yet.
        Fell(mates[0]);

        var back = match.Announce("ann");
        // The view exists before the client connects, so it goes through the whole arrival, as it
        // would in a game.
        var view = back.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("GameplayView")!.Instantiate());
        back.Connect();
        match.Wait(6);
        var card = view.GetComponentInChildren<GameplayDeathView>(includeInactive: true)!;
        // A team place of 0 means that it is still open, because the team fights on.
        Assert.Equal((true, true, 0), (card.IsShown, card.TeamFightsOn, card.TeamPlace));
        Fell(mates[1]);
        // With the last mate gone, the card on screen must take up the final place, although it
        // has been closed to further help.
        Assert.Equal((false, teams.AliveTeamsCount + 1), (card.TeamFightsOn, card.TeamPlace));

        void Fell(SceneObject player)
        {
            match.Kill([player]);
            match.ServerSide.Run(() => player.GetComponent<HealthController>()?.DoOnDieLogic());
            match.Wait(1);
        }
    }

    /// <summary>
    /// A perspective projection mirrors points behind the camera, so a place taken straight from it
    /// would send these arrows to the wrong edge. The mates stand 38 units back along Z to provoke
    /// that.
    /// </summary>
    [Fact]
    public void An_arrow_points_down_to_a_mate_who_stands_behind_the_camera()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mates = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).Where(member => member != own.SceneObject).ToArray();
        match.Ann.Side.Run(() => Array.ForEach(mates, mate => mate.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position - new Vector3(0, 0, 38))));
        match.Wait(0.5);

        var arrows = match.Root.GetComponentsInChildren<TeamArrow>().ToArray();
        Assert.Equal(mates.Length, arrows.Length);
        Assert.All(arrows, static arrow => Assert.InRange(arrow.RectTransform.AnchoredPosition.Y, 0, 450));
        // Both mates are warped to the same point, so their arrows would coincide unless they make
        // room for each other.
        Assert.False(arrows[0].Area.Overlaps(arrows[1].Area));
    }

    /// <summary>
    /// The offsets send the arrow towards both sides, at different heights, and straight ahead,
    /// where the shown parts of the screen lie.
    /// </summary>
    [Theory]
    [InlineData(30, -14)]
    [InlineData(30, 14)]
    [InlineData(-30, 16)]
    [InlineData(-30, -16)]
    [InlineData(0, 30)]
    public void An_arrow_keeps_off_the_news_and_the_controls(float x, float z)
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        var mate = match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).First(member => member != own.SceneObject);
        match.Ann.Side.Run(() => mate.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(x, 0, z)));
        match.Kill(mate, null);
        match.Wait(0.5);

        var arrow = match.Root.GetComponentsInChildren<TeamArrow>().First(static arrow => arrow.SceneObject.ActiveInHierarchy);
        var room = (RectTransform)arrow.Transform.Parent!;
        // The arrow's area is measured from the corner of its parent, so the parent's minimum is
        // added to get local coordinates that can be compared with the other parts.
        var place = new Rect(room.Rect.Min + arrow.Area.Min, arrow.Area.Size);
        // Touch areas are left out, so an arrow may lie over them.
        foreach (var shown in Shown.SelectMany(name => match.Find<RectTransform>(name).GetComponentsInChildren<Graphic>()).Where(static shown => shown is not TouchArea))
        {
            var (low, high) = (ToRoom(shown.RectTransform.Rect.Min), ToRoom(shown.RectTransform.Rect.Max));
            Assert.False(place.Overlaps(Rect.FromMinMax(low, high)), $"The arrow lies over {shown.Name}.");

            // The parts hang below other parents, so a corner goes through world space into the
            // arrow's parent. Otherwise the two rectangles would have different origins and
            // scales.
            Vector2 ToRoom(Vector2 corner) => room.InverseTransformPoint(shown.RectTransform.TransformPoint(new Vector3(corner, 0))).AsVector2();
        }
    }

    /// <summary>
    /// Follows one knocked down player through his messages: mates beside him, mates far away,
    /// revival, a second fall and the victory of his team.
    /// </summary>
    [Fact]
    public void Who_is_down_reads_how_long_he_lives_and_that_his_team_can_help()
    {
        using var match = new HudMatch("trio");
        var own = match.Ann.Own!;
        match.Kill(own.SceneObject, null);
        match.Wait(1);
        Assert.Contains("You're down!", match.Texts);
        Assert.Contains("Help is here!", match.Texts);

        // At 30 units the mates are too far to help at once, so the text must change from help
        // being here to holding on.
        foreach (var mate in match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true).Where(member => member != own.SceneObject).ToArray())
            match.Ann.Side.Run(() => mate.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(30, 0, 0)));

        match.Wait(1.2);
        Assert.Contains("Hold on: a teammate can help you up", match.Texts);
        var seconds = match.Find<KnockDownView>().Seconds;
        match.Wait(1);
        // One second later the countdown must show one less: 12 becomes 11.
        Assert.Contains($"{seconds - 1}", match.Texts);

        match.Ann.Side.Run(() => own.GetComponent<HealthController>()!.Revive(null));
        match.Wait(0.2);
        Assert.DoesNotContain("You're down!", match.Texts);

        // Nobody has to hold on once the team has won.
        match.Kill(own.SceneObject, null);
        match.Wait(1);
        Assert.Contains("You're down!", match.Texts);
        // Everybody outside the team is killed, guards included, since a survivor could keep the
        // match from finishing. Own and mates are excepted, and the array is made before the first
        // kill.
        foreach (var rival in match.Bots.Concat(match.Referee.PlayersCollection.GuardsInGame).Except(match.Referee.TeamManager.GetTeamObjects(own.NetId, strongOnly: true)).ToArray())
            match.Kill(rival, null);

        match.Wait(0.3);
        Assert.Equal(MatchState.Finish, match.Referee.State);
        Assert.DoesNotContain("You're down!", match.Texts);
    }

    /// <summary>
    /// Runs with the small and the opened map. The rival stands 8 units away, within the sight of
    /// 20, and is later left far outside it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_sees_through_walls_finds_enemies_on_the_map_until_nobody_is_near(bool isOpen)
    {
        using var match = new HudMatch();
        var own = match.Ann.Own!;
        var other = match.Bots[0];
        var map = match.Find<MiniMapViewController>();
        if (isOpen)
            match.Ann.Side.Run(map.OnClickInMap);

        match.Ann.Side.Run(() =>
        {
            own.GetComponent<MovementController>()!.SyncWarp(new Vector3(20, 0, 15));
            other.GetComponent<MovementController>()!.SyncWarp(new Vector3(28, 0, 15));
            var sight = Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>("InfraredVisionStatusBehaviour")!;
            own.GetComponent<StatusSystem>()!.Add(sight, 200, source: null, new Dictionary<string, float> { [StatusAttributes.InfraredRadius] = 20 }, EffectType.None);
        });
        match.Wait(1);
        var things = match.Find<RectTransform>("things");
        // The expected spot is the rival's place projected onto the map and carried by the land
        // into world space, which allows comparison with icons under another parent.
        var wanted = match.Ann.Side.Run(() => match.Find<RectTransform>("land").TransformPoint(new Vector3(map.Project(other.Transform.Position), 0)));
        Assert.Contains(things.GetComponentsInChildren<MinimapIcon>(), icon => Vector3.Distance(icon.RectTransform.Position, wanted) < 0.05f);

        // The player himself moves away, so the icon must vanish because nobody is near, while the
        // rival stays put.
        match.Ann.Side.Run(() => own.GetComponent<MovementController>()!.SyncWarp(new Vector3(500, 0, 500)));
        match.Wait(2);
        Assert.Empty(things.GetComponentsInChildren<MinimapIcon>());
    }

    /// <summary>Players move in ticks, but the map around them scrolls in each frame.</summary>
    [Fact]
    public void The_map_glides_below_a_running_player()
    {
        using var match = new HudMatch();
        var land = match.Find<RectTransform>("land");
        match.Ann.Run(0, 1);
        match.Wait(0.5);
        var places = new List<float>();
        // Each wait lasts exactly one frame, so every entry is the map's position in a single
        // frame.
        for (var frame = 0; frame < 30; frame++)
        {
            match.Wait(1 / 60.0, framesPerSecond: 60);
            places.Add(land.AnchoredPosition.Y);
        }

        // Distinct drops repeats, so the lists match when no two frames share a position. A map
        // that moved with the ticks might give 1, 1, 2, 2, which shrinks to 1, 2 and fails.
        Assert.Equal(places.Distinct(), places);
    }

    [Fact]
    public void Names_fade_where_something_lies_over_them()
    {
        using var match = new HudMatch();
        var label = match.Ann.Side.Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("PlayerUI")!.Instantiate().GetComponent<PlayerUIRenderer>()!);
        var map = match.Ann.Side.Run(() => Finger.CenterOf(match.Find<CanvasGroup>("window")));
        Assert.Equal(0, Place(map));
        // Scaling the point by 0.6 moves it off the map, to where the name must be fully opaque
        // again.
        Assert.Equal(1, Place(map * 0.6f));

        // Sets the label 20 times over one second, so that the fade has time to finish. The world
        // point is derived from the camera each time, which keeps it under the same screen point.
        float Place(Vector2 screen)
        {
            for (var i = 0; i < 20; i++)
            {
                match.Ann.Side.Run(() => label.SetWorldToScreenPosition(Camera.Main!.ScreenPointToRay(screen).At(20)));
                match.Wait(0.05);
            }

            return label.GetComponent<CanvasGroup>()!.Alpha;
        }
    }

    /// <summary>The screen measures 100 by 50, and the target is beyond one of its edges.</summary>
    [Theory]
    [InlineData(150, 25, 100, 25)]
    [InlineData(-50, 25, 0, 25)]
    [InlineData(50, 125, 50, 50)]
    [InlineData(50, -75, 50, 0)]
    [InlineData(250, 75, 100, 37.5)]
    public void An_arrow_stands_where_the_way_to_a_mate_leaves_the_screen(float x, float y, float edgeX, float edgeY)
    {
        // The target comes first and the centre of the screen second. From (50, 25) to (250, 75)
        // the way is (200, 50); the right edge is reached after a quarter of it, at y = 25 + 12.5
        // = 37.5.
        Assert.True(TeamArrow.LineRectIntersection(new Vector2(x, y), new Vector2(50, 25), new Rect(0, 0, 100, 50), out var point));
        Assert.Equal(new Vector2(edgeX, edgeY), point);
    }

    private static bool IsRed(MinimapIcon icon) => icon.Image.Color == new Color(1, 0, 0);
}
