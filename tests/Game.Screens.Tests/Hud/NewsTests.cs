/*
 * Checks what a player hears and reads about a match: cheers, the kill feed, announcements,
 * arrows, the card of the own death, the view for watching and the winners' stage. Some tests
 * cause real deaths with _match.Kill or TakeDamage, others hand a message straight to the view or
 * to the referee's notices inside Ann.Side.Run. After that _match.Wait lets time pass, and the
 * tests read the visible texts, the layout or single components. Announcements compete for one
 * place and last a few seconds, so the lengths and the order of the waits are part of what is
 * tested.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Players;
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Objects;
using Game.Platform.Preferences;
using Game.Screens.Clans;
using Game.Screens.Hud;
using Game.Screens.Results;
using Protos;
using MatchType = Game.Match.Flow.MatchType;

namespace Game.Screens.Tests.Hud;

public sealed class NewsTests : IDisposable
{
    /// <summary>
    /// The test framework creates the class anew for every test, so no test sees the dead or the
    /// news of another. Tests that need another mode or kind of match create a second one of their
    /// own.
    /// </summary>
    private readonly HudMatch _match = new();

    [Fact]
    public void Ones_animal_cheers_when_it_wins_a_fight()
    {
        // The frog's voice is added beforehand, since the test asks for the cheer right after the
        // kill and leaves no time for loading.
        var audio = _match.Ann.Side.Run(static () =>
        {
            var audio = Runtime.Current.Get<AudioSystem>();
            audio.AddBank("FrogVoice", Runtime.Current.Get<AssetDatabase>().Load<AudioBank>("FrogVoice")!).Forget();
            return audio;
        });
        // Kill takes the victim first and the killer second. This fight between two bots must not
        // make the player's animal cheer.
        _match.Kill(_match.Bots[1], _match.Bots[0]);
        Assert.False(audio.IsPlaying("FrogVictory"));
        _match.Kill(_match.Bots[2], _match.Ann.Own!.SceneObject);
        Assert.True(audio.IsPlaying("FrogVictory"));
    }

    [Fact]
    public void Ones_killer_cheers_as_he_appears()
    {
        var (audio, card) = (_match.Runtime.Get<AudioSystem>(), _match.Find<GameplayDeathView>());
        _match.Kill(_match.Ann.Own!.SceneObject, _match.Bots[0]);
        // The name of the sound comes from the name of the killer's animal: "FrogCharacter" would
        // give "FrogVictory".
        var cheer = card.Killer!.Name.Replace("Character", "Victory", StringComparison.Ordinal);
        // Pass runs only while the cheer is not heard yet. It moves the match on by 0.05 seconds
        // and returns false, so the loop goes on until the sound plays or 30 seconds of real time
        // are over.
        Assert.True(SpinWait.SpinUntil(() => audio.IsPlaying(cheer) || Pass(), TimeSpan.FromSeconds(30)));
        Assert.True(card.HasAppeared);

        bool Pass()
        {
            _match.Wait(0.05);
            return false;
        }
    }

    [Theory]
    [InlineData("solo")]
    [InlineData("deathmatch")]
    public void Whoever_dies_is_heard_also_if_he_comes_back(string mode)
    {
        // In a deathmatch the player returns after a fall and in solo he does not. The sound of
        // the fall must come at once in both.
        using var match = new HudMatch(mode);
        var audio = match.Ann.Side.Run(static () =>
        {
            var audio = Runtime.Current.Get<AudioSystem>();
            audio.AddBank("FrogVoice", Runtime.Current.Get<AssetDatabase>().Load<AudioBank>("FrogVoice")!).Forget();
            return audio;
        });
        match.Kill(match.Ann.Own!.SceneObject, match.Bots[0]);
        Assert.True(audio.IsPlaying("FrogFall"));
    }

    [Fact]
    public void Each_kill_gives_a_line_with_both_faces_and_the_weapon_and_the_third_one_a_leader()
    {
        var bots = _match.Bots;
        var (killer, news) = (bots[0], _match.Find<AnnouncementsView>());
        _match.Kill(bots[1], killer);
        _match.Kill(bots[2], killer, ChangeHealthOrigin.DamageShotgun);
        // Two kills give lines in the feed, but no leader yet.
        Assert.False(news.CurrentAnnouncement.Exists());
        _match.Kill(bots[3], killer, ChangeHealthOrigin.DamageBomb);

        var name = killer.GetComponent<PlayerController>()!.Profile!.Name!;
        // Lines that are faded out remain in the hierarchy, so only those with some opacity count.
        var lines = _match.Root.GetComponentsInChildren<FeedItem>().Where(static line => line.Group.Alpha > 0).Select(static line => line.ItemStruct).ToArray();
        Assert.Equal(3, lines.Length);
        Assert.All(lines, line => Assert.True(line.KillerChar.Exists() && line.KillerWeapon.Exists() && line.DeadChar.Exists() && line.KillerName == name));
        Assert.Contains(news.CurrentAnnouncement!.Item.Chunks.OfType<TextChunk>(), chunk => chunk.Text.Contains(name, StringComparison.Ordinal));
    }

    /// <summary>Players who return into a match learn their own earlier kills only from the referee's first message.</summary>
    [Fact]
    public void Nobody_leads_with_fewer_kills_than_the_player_had_before_his_return()
    {
        var (news, bots) = (_match.Find<AnnouncementsView>(), _match.Bots);
        // The player starts with 4 kills from before, so the bot's three do not put him in the
        // lead, although three are enough when nobody else has any.
        _match.Ann.Side.Run(() => _match.Find<GameplayNews>().OnReceiveInitialData(new MatchInitialStruct(0, PlayersCount: 20, GuardsCount: 0, StarUnits: 0, Kills: 4)));
        foreach (var victim in bots.Skip(1).Take(3).ToArray())
            _match.Kill(victim, bots[0]);

        Assert.False(news.CurrentAnnouncement.Exists());
    }

    /// <summary>With the announcement alone, players would have to search the whole arena.</summary>
    [Fact]
    public void Players_are_led_to_a_legendary_guard_and_to_what_he_leaves()
    {
        var own = _match.Ann.Own!;
        _match.Ann.Side.Run(() =>
        {
            // The guard is reported 60 units to the right, and the notice of him is sent while
            // another message holds the place for 2 seconds. The arrow has to appear at once, the
            // text only after that message.
            _match.Referee.RpcShowLegendarySpawnVfx(own.Transform.Position + new Vector3(60, 0, 0), GameCore.Tick);
            _match.Find<AnnouncementsView>().ShowMessage(6, "Somebody leads!", 2);
            _match.Referee.Notices.NotifyPlayersLegendarySpawned();
        });
        _match.Wait(0.5);
        Assert.True(Assert.Single(Arrows()).RectTransform.AnchoredPosition.X > 1500);
        Assert.Contains("Somebody leads!", _match.Texts);
        _match.Wait(3);
        // 3.5 seconds have passed, so the first message is over and the waiting one has its turn.
        Assert.Contains("Beware: a legendary guard with the best weapons!", _match.Texts);

        // More important news that comes at once does not keep players from reading it.
        _match.Ann.Side.Run(() => _match.Find<AnnouncementsView>().ShowMessage(6, "Somebody else leads!", 2));
        // The new message takes the place for 2 seconds. After 3 the warning has to be back, and
        // after another 3 both it and the arrow are gone.
        _match.Wait(3);
        Assert.Contains("Beware: a legendary guard with the best weapons!", _match.Texts);
        _match.Wait(3);
        Assert.DoesNotContain("Beware: a legendary guard with the best weapons!", _match.Texts);
        Assert.Empty(Arrows());

        var guard = _match.Bots[0];
        _match.Ann.Side.Run(() =>
        {
            // The guard now stands 24 units to the left and drops a unique bow there, so the new
            // arrow has to sit at the left edge.
            guard.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position - new Vector3(24, 0, 0));
            var inventory = guard.GetComponent<GameInventoryController>()!;
            inventory.DropSkill(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Unique)!);
        });
        _match.Wait(0.5);
        var arrow = Assert.Single(Arrows());
        Assert.True(arrow.RectTransform.AnchoredPosition.X < 500);
        Assert.True(arrow.Face.Exists());
        var before = own.Transform.Position;
        // At the weapon itself the arrow is not needed. It must come back when the player walks
        // away, because the weapon still lies there.
        MoveTo(guard.Transform.Position);
        Assert.Empty(Arrows());
        MoveTo(before);
        Assert.Single(Arrows());

        // Another player has taken the weapon.
        _match.Ann.Side.Run(static () => ServerSpawnController.UnSpawn(Runtime.Current.Scenes.FindAll<DroppableController>().Single(static drop => drop.SkillProfile!.Rarity == SkillRarity.Unique).SceneObject));
        _match.Wait(0.2);
        Assert.Empty(Arrows());

        void MoveTo(Vector3 place)
        {
            _match.Ann.Side.Run(() => own.GetComponent<MovementController>()!.SyncWarp(place));
            _match.Wait(1);
        }

        TeamArrow[] Arrows() => _match.Root.GetComponentsInChildren<TeamArrow>();
    }

    /// <summary>The guard walks around. The arrow must not show where he is while the player cannot see him.</summary>
    [Fact]
    public void The_arrow_to_a_legendary_guard_follows_him_as_long_as_he_is_seen()
    {
        var own = _match.Ann.Own!;
        var guard = _match.Ann.Side.Run(() =>
        {
            // The guard really stands 3 units away, while the message names a place 60 units off.
            // If the arrow followed the message, one would show at this point, although the guard
            // is in the picture.
            var guard = _match.Referee.SpawnerServer!.SpawnGuardUnique(own.Transform.Position + new Vector3(3, 0, 0));
            _match.Referee.RpcShowLegendarySpawnVfx(own.Transform.Position + new Vector3(60, 0, 0), GameCore.Tick);
            _match.Referee.Notices.NotifyPlayersLegendarySpawned();
            return guard;
        });
        _match.Wait(0.5);
        Assert.Empty(Arrows());

        MoveTo(-24);
        Assert.True(Assert.Single(Arrows()).RectTransform.AnchoredPosition.X < 500);

        // From here on the guard counts as unseen. He goes from 24 units on the left to 24 on the
        // right, and the arrow must keep pointing left, where he was seen last.
        _match.Ann.Side.Run(() => guard.GetComponent<VisibilityController>()!.IsOutOfSight = true);
        MoveTo(24);
        Assert.True(Assert.Single(Arrows()).RectTransform.AnchoredPosition.X < 500);

        _match.Ann.Side.Run(() => guard.GetComponent<HealthController>()!.TakeDamage(100000, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));
        _match.Wait(0.2);
        Assert.Empty(Arrows());
        // Looks a second time, so that an arrow that only went away for a moment is noticed too.
        _match.Wait(1.5);
        Assert.Empty(Arrows());

        void MoveTo(float ahead)
        {
            _match.Ann.Side.Run(() => guard.GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(ahead, 0, 0)));
            _match.Wait(0.7);
        }

        TeamArrow[] Arrows() => _match.Root.GetComponentsInChildren<TeamArrow>();
    }

    /// <summary>On a straight line the star would cover the text, or the counters above.</summary>
    [Fact]
    public void A_star_leaves_from_its_place_in_the_news_and_passes_beside_what_is_written()
    {
        var (news, star) = (_match.Find<AnnouncementsView>(), _match.Find<StarAnimator>().GetComponentInChildren<Image>(includeInactive: true)!);
        _match.Ann.Side.Run(() =>
        {
            // Both counters are switched on, so that they are really in the star's way.
            var bar = _match.Find<TopBarGameInfo>();
            bar.ShowsStars = bar.ShowsTrophies = true;
            Assert.True(news.ShowMessage(1, "Only 10 fighters left! [star]", 2));
            _match.Find<StarAnimator>().AnimateStar(3);
        });
        _match.Wait(0.5);
        RectTransform[] written = [.. news.GetComponentsInChildren<Text>().Select(static text => text.RectTransform), _match.Find<RectTransform>("trophies"), _match.Find<RectTransform>("kills")];
        // Counts the samples in which the star is in the air. Without the count, a star that never
        // flew would pass the check in the loop.
        var frames = 0;
        for (var left = 2f; left > 0; left -= 0.05f)
        {
            _match.Wait(0.05);
            if (!star.SceneObject.ActiveInHierarchy)
                continue;

            frames++;
            Assert.DoesNotContain(written, element => AreaOf(element).Contains(star.RectTransform.Position.AsVector2()));
        }

        // The loop takes about 40 samples of 0.05 seconds, so 15 to 25 of them mean a flight of
        // roughly 0.75 to 1.25 seconds.
        Assert.InRange(frames, 15, 25);
        Assert.Equal(4, _match.Find<TopBarGameInfo>().Stars);

        // Turns two opposite corners of the element into the space of the star's position, since
        // its own rectangle is relative to itself.
        static Rect AreaOf(RectTransform element) => Rect.FromMinMax(element.TransformPoint(new Vector3(element.Rect.Min, 0)).AsVector2(), element.TransformPoint(new Vector3(element.Rect.Max, 0)).AsVector2());
    }

    /// <summary>
    /// A lower number is more important. The message on show has 8, so another 8 is refused and a 6
    /// replaces it.
    /// </summary>
    [Theory]
    [InlineData(8, false)]
    [InlineData(6, true)]
    public void A_quiet_message_gives_its_place_to_more_important_news_only(int priority, bool isShown)
    {
        var news = _match.Find<AnnouncementsView>();
        Assert.True(_match.Ann.Side.Run(() => news.ShowToastMessage(8, "Beware!", 2)));
        _match.Wait(1);
        Assert.Equal(isShown, _match.Ann.Side.Run(() => news.ShowMessage(priority, "Somebody leads!", 2)));
        _match.Wait(0.1);
        Assert.Equal([isShown ? "Somebody leads!" : "Beware!"], news.GetComponentsInChildren<Text>().Select(static text => text.Value));

        _match.Wait(2.5);
        // With nothing left on show, even the unimportant 12 is accepted.
        Assert.True(_match.Ann.Side.Run(() => news.ShowMessage(12, "Later", 2)));
    }

    /// <summary>The space at the end stands before the star's icon, which shows only for players with a place for stars.</summary>
    [Theory]
    [InlineData(true, " ")]
    [InlineData(false, "")]
    public void The_news_of_how_many_are_left_follows_their_number(bool hasStars, string beforeStar)
    {
        // Two tellings use up the explanation of what stars are for, which would otherwise stand
        // at the end of the line.
        _match.Ann.Side.Run(static () =>
        {
            PlayerPreferences.CountTellingOf("Stars");
            PlayerPreferences.CountTellingOf("Stars");
        });
        var (news, referee, bar) = (_match.Find<AnnouncementsView>(), _match.Find<GameplayNews>(), _match.Find<TopBarGameInfo>());
        _match.Ann.Side.Run(() => bar.ShowsStars = hasStars);
        Die(left: 16);
        Assert.Contains("Only 16 fighters left!" + beforeStar, Lines());
        // The line on show gets the new number, so this also checks that no second announcement is
        // needed for it.
        Die(left: 15);
        Assert.Equal((15, true), (bar.PlayersAlive, Lines().Contains("Only 15 fighters left!" + beforeStar)));

        // Another announcement that has replaced it is not changed.
        _match.Ann.Side.Run(() => news.ShowMessage(0, "Showdown!", 2));
        Die(left: 14);
        Assert.Equal(["Showdown!"], Lines());

        void Die(byte left)
        {
            // Only the number of those left matters here. The message goes straight to the view
            // and nobody really dies.
            _match.Ann.Side.Run(() => referee.OnSomeoneDies(new SomeoneDiesStruct(0, "", "", default, default, 0, "", "", 0, left, 0, 1, 0)));
            _match.Wait(0.3);
        }

        string[] Lines() => [.. news.GetComponentsInChildren<Text>().Select(static text => text.Value)];
    }

    /// <summary>A player who dies meanwhile changes the number, but does not end the announcement.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void The_first_star_of_a_match_tells_a_newcomer_what_stars_are_for(int matchesBefore, bool isTold)
    {
        const string reason = "Stars bring chests";
        // Plays the part of earlier matches, each of which has told the player about stars once.
        for (var match = 0; match < matchesBefore; match++)
            _match.Ann.Side.Run(static () => PlayerPreferences.CountTellingOf("Stars"));

        _match.Ann.Side.Run(() => _match.Find<TopBarGameInfo>().ShowsStars = true);
        Die(left: 26, stars: 1);
        Die(left: 25, stars: 1);
        // In a newcomer's match the line reads "Only 25 fighters left! Stars bring chests ", with
        // the last space standing before the icon.
        var told = "Only 25 fighters left! " + (isTold ? reason + " " : "");
        Assert.Contains(told, _match.Texts);

        // The text stays the same until it has faded out.
        for (var waited = 0.0; waited < 5; waited += 0.05)
        {
            _match.Wait(0.05);
            // Looks every 0.05 seconds for 5 seconds, so that a line that loses or changes its
            // text while it fades is caught.
            Assert.DoesNotContain(_match.Texts, text => text.StartsWith("Only", StringComparison.Ordinal) && text != told);
        }

        // A new guard takes the star away until somebody falls. Its return is no news.
        var bar = _match.Find<TopBarGameInfo>();
        // The new guard raises the count to 26 and the stars fall to 0. When the next death brings
        // the first star back, the bar shows it, but no line appears.
        _match.Ann.Side.Run(() => _match.Find<GameplayNews>().OnReceiveInitialData(new MatchInitialStruct(0, PlayersCount: 25, GuardsCount: 1, StarUnits: 0, Kills: 0)));
        Assert.Equal(0, bar.Stars);
        Die(left: 25, stars: 1);
        Assert.Equal(1, bar.Stars);
        Assert.DoesNotContain(_match.Texts, static text => text.StartsWith("Only", StringComparison.Ordinal));
        // A second star is news again, but without the explanation, which has had its turn in this
        // match.
        Die(left: 22, stars: 2);
        Assert.Contains("Only 22 fighters left! ", _match.Texts);

        // The second star still flies to the bar as the third one is earned.
        Die(left: 16, stars: 3);
        // Leaves time for both flights to end. The bar must then show 3 and not lose the star that
        // was overtaken.
        _match.Wait(2);
        Assert.Equal(3, bar.Stars);
        // A match counts one telling at most, and the count stops at 2: for 0, 1 and 2 matches
        // before, it ends at 1, 2 and 2.
        Assert.Equal(Math.Min(matchesBefore + 1, 2), _match.Ann.Side.Run(static () => PlayerPreferences.GetTimesToldOf("Stars")));

        void Die(byte left, byte stars)
        {
            _match.Ann.Side.Run(() => _match.Find<GameplayNews>().OnSomeoneDies(new SomeoneDiesStruct(0, "", "", default, default, 0, "", "", 0, left, 0, stars, 0)));
            _match.Wait(0.3);
        }
    }

    [Fact]
    public void Fights_that_nobody_sees_are_told_with_the_weapon_that_the_killer_carries()
    {
        // The cause of this damage is only a projectile, so the weapon in the feed has to come
        // from what the killer carries.
        _match.Kill(_match.Bots[1], _match.Bots[0], ChangeHealthOrigin.DamageProjectile);
        Assert.True(Assert.Single(_match.Root.GetComponentsInChildren<FeedItem>(), static line => line.Group.Alpha > 0).ItemStruct.KillerWeapon.Exists());
    }

    /// <summary>The player's own death is told by the kill feed and by a card.</summary>
    [Fact]
    public void The_card_of_ones_death_names_the_killer_and_leads_on_to_watching()
    {
        var (killer, view, card) = (_match.Bots[0], _match.Find<GameplayView>(), _match.Find<GameplayDeathView>());
        // The killer's items, free slots and upgrade are set before the kill, so that the card
        // finds them when it is filled.
        var profile = killer.GetComponent<PlayerController>()!.Profile!;
        profile.Items.Items.Add(new PlayerProfileItem { Key = "bomb_fuel", Level = 4 });
        profile.LoadoutSize = 2;
        profile.CharacterUpgrade = new ProfileCharacterUpgrade { PrimalInstinctUnlocked = true };
        var end = _match.Find<MatchEndController>();
        // 20 players and 12 guards make the 32 fighters that the card names below.
        _match.Ann.Side.Run(() => end.OnReceiveInitialData(new MatchInitialStruct(0, PlayersCount: 20, GuardsCount: 12, 0, 0)));
        var map = _match.Find<MiniMapViewController>();
        var canvas = map.GetComponentInParent<Canvas>()!;
        // The map is drawn at this point, which gives the 0 after the player's death its meaning.
        Assert.NotEqual(0, canvas.BatchCount);
        var bar = _match.Find<TopBarGameInfo>();
        _match.Ann.Side.Run(() =>
        {
            bar.SetPlayerTrophies(7);
            bar.SetPlayerStars(3);
        });
        _match.Kill(_match.Ann.Own!.SceneObject, killer);
        _match.Wait(1);
        Assert.Equal(("+7", 3), (bar.Trophies, bar.Stars));
        Assert.Equal((false, 0), (map.SceneObject.ActiveInHierarchy, canvas.BatchCount));
        Assert.Equal((HudLayout.Fallen, true), (view.Layout, card.IsShown));
        Assert.Equal((profile.Name, profile.CharacterKey), (card.KillerName, card.Killer!.Key));
        Assert.Contains("of 32 fighters", _match.Texts);
        Assert.Contains($"ID {PlayerIds.Introduce(profile.PlayerId, profile.Name)}", _match.Texts);
        // The slot is unlocked but nothing is in it, so the card has to show an empty place and
        // not hide it.
        Assert.Equal((true, false), (card.HasInstinctSlot, card.Instinct.Exists()));
        Assert.Equal((2, 4, true), (card.Items.AvailableSlots, card.Items.Items[0].Level, card.Items.Items[0].Sprite.Exists()));
        Assert.Single(_match.Root.GetComponentsInChildren<FeedItem>(), static line => line.Group.Alpha > 0);

        // The server decides whom the player watches, so all bots get the same clan and score. The
        // angle brackets in the name have to appear as they are.
        foreach (var bot in _match.Bots)
        {
            var watched = bot.GetComponent<PlayerController>()!.Profile!;
            (watched.ClanName, watched.ClanBadge, watched.CharScore) = ("<Otters>", new ClanBadge { Icon = 2 }, 1234);
        }

        // The server needs a moment to choose whom a player watches. Until then, players in a hurry do not read their own name.
        _match.Ann.Side.Run(card.Continue);
        _match.Wait(0.2);
        Assert.False(_match.Find<GameplaySpectateView>().Visible);
        _match.Wait(5);
        Assert.Contains("<Otters>", _match.Texts);
        Assert.Equal("emblem_claws", _match.Ann.Side.Run(() => _match.Find<ClanBadgeIcon>().Icon.Name));
        Assert.Equal((HudLayout.Watching, false), (view.Layout, card.IsShown));
        Assert.True(_match.Find<GameplaySpectateView>().Visible);
        Assert.Contains(_match.Find<GameplaySpectateView>().PlayerName, _match.Texts);
        // Of the counters named "amount" just one contains a colon, the clock, so the time must
        // not show twice.
        Assert.Single(_match.Find<TopBarGameInfo>().GetComponentsInChildren<Text>(), static text => text.Name == "amount" && text.Value.Contains(':', StringComparison.Ordinal));
        Assert.False(_match.Find<TopBarGameInfo>().ShowsKills);
    }

    /// <summary>Only the last opponents of a team die on a place that would show the card at once.</summary>
    [Fact]
    public void Whoever_falls_last_sees_it_before_the_winners()
    {
        var (view, card) = (_match.Find<GameplayView>(), _match.Find<GameplayDeathView>());
        _match.Ann.Side.Run(() =>
        {
            var (own, winner) = (_match.Ann.Own!, _match.Bots[0].GetComponent<PlayerController>()!);
            // The fall and the end of the match happen in one go, without a frame between them, as
            // when the last opponent falls.
            own.GetComponent<HealthController>()!.TakeDamage(1_000_000, winner.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
            _match.Referee.Notices.NotifyPlayersMatchFinished([winner], [own], winner.NetId, isDraw: false);
        });
        // For 1.2 seconds the player sees his own fall without a card. A second later the winners
        // have to be on.
        for (var waited = 0.0; waited < 1.2; waited += 0.1)
        {
            _match.Wait(0.1);
            Assert.Equal((HudLayout.Fallen, false), (view.Layout, card.IsShown));
        }

        _match.Wait(1);
        Assert.Equal(HudLayout.Over, view.Layout);
    }

    /// <summary>The client follows the winner at once, whose health and weapons the controls would show.</summary>
    [Fact]
    public void Whoever_falls_last_has_no_controls_any_more()
    {
        // The controls have to be there at first, or their absence at the end would prove nothing.
        Assert.True(_match.Find<Slider>("health").SceneObject.ActiveInHierarchy);
        // Makes a bot the followed player without any death message, which is all that the view
        // has to go by here.
        _match.Ann.Side.Run(() => Runtime.Current.Get<MainPlayerHolder>().SetupAnyPlayer(_match.Bots[0]));
        _match.Wait(0.1);
        Assert.Equal(HudLayout.Falling, _match.Find<GameplayView>().Layout);
        Assert.False(_match.Find<Slider>("health").SceneObject.ActiveInHierarchy);
        Assert.False(_match.Find<SkillSlotView>("First weapon").SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void A_watched_guard_is_not_described_as_a_player()
    {
        // A guard belongs to no clan, so the line about the clan has to be left out and not merely
        // say that he has none.
        _match.Ann.Side.Run(() =>
        {
            Runtime.Current.Get<MainPlayerHolder>().SetupAnyPlayer(_match.Referee.PlayersCollection.GuardsInGame[0]);
            _match.Find<GameplaySpectateView>().Setup(rank: 3);
        });
        _match.Wait(0.1);
        Assert.Contains("Guard", _match.Texts);
        Assert.DoesNotContain("Not in a clan", _match.Texts);
    }

    [Fact]
    public void Nobody_is_asked_whether_to_leave_when_it_is_too_late()
    {
        // The call waits for an answer that this test does not give, so it is not awaited. The
        // question has to close by itself after the death.
        _match.Ann.Side.Run(() => _match.Find<GameplayView>().AskToLeave().Forget());
        _match.Wait(1);
        Assert.True(IsAsked());
        _match.Kill(_match.Ann.Own!.SceneObject, null);
        _match.Wait(5);
        Assert.False(IsAsked());

        bool IsAsked() => _match.Runtime.Scenes.FindAll<Text>().Any(static text => text.IsActiveAndEnabled && text.Value == "Leave the match?");
    }

    [Fact]
    public void A_winner_leaves_without_being_told_that_it_costs_the_prizes()
    {
        _match.Ann.Side.Run(() =>
        {
            // With a result at hand the match is decided for this player, so the same call that
            // asks in the test above leaves at once.
            _match.Exit.Result.Value = new SummaryScreenModel("", MatchType.MultiplayerSolo, new MatchEndedStruct { RankPosition = 1 }, "cat");
            _match.Find<GameplayView>().AskToLeave().Forget();
        });
        Assert.True(_match.Exit.Left.IsCompleted);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_players_with_an_account_see_what_they_would_win(bool isGuest)
    {
        using var match = new HudMatch(type: MatchType.MultiplayerSolo, isGuest: isGuest);
        // The bar is read only after the match has begun, since the test starts in whatever state
        // the new match is in.
        Patience.Until(() => match.Referee.State == MatchState.Running, () => match.Wait(1));

        match.Wait(0.1);
        var bar = match.Find<TopBarGameInfo>();
        Assert.Equal((!isGuest, !isGuest), (bar.ShowsTrophies, bar.ShowsStars));
    }

    [Fact]
    public void A_guard_shows_himself_on_the_card_as_well()
    {
        var card = _match.Find<GameplayDeathView>();
        _match.Kill(_match.Ann.Own!.SceneObject, _match.Referee.PlayersCollection.GuardsInGame[0]);
        _match.Wait(1);
        Assert.True(card is { IsShown: true, IsGuard: true });
        using var scope = _match.Runtime.Enter();
        Assert.True(card.Killer!.Skin.Model.Exists());
        Assert.DoesNotContain(card.GetComponentsInChildren<Image>(), static image => image.Name == "flat");
    }

    /// <summary>"+0" without an explanation looks like a punishment.</summary>
    [Fact]
    public void Whoever_falls_reads_why_there_is_no_more_gold()
    {
        // The result is there before the death, so the card can already tell that the gold of the
        // day is won.
        _match.Ann.Side.Run(() => _match.Exit.Result.Value = new SummaryScreenModel("", MatchType.MultiplayerSolo, new MatchEndedStruct { RankPosition = 20 }, "cat") { IsGoldOfDayWon = true });
        _match.Kill(_match.Ann.Own!.SceneObject, _match.Bots[0]);
        _match.Wait(1);
        Assert.Contains("Daily limit reached", _match.Texts);
    }

    [Fact]
    public void The_number_of_fighters_shows_whether_guards_are_among_them()
    {
        var bar = _match.Find<TopBarGameInfo>();
        // The guards are copied into an array first, because the collection holds only those still
        // in the game and changes with the kills below.
        PlayerController[] guards = [.. _match.Referee.PlayersCollection.GuardsInGame.Select(static guard => guard.GetComponent<PlayerController>()!)];
        foreach (var guard in guards[1..])
            _match.Kill(guard.SceneObject, _match.Bots[0]);

        // The bots, the player and the last guard are left, hence 2 more than the bots. When that
        // guard falls, it is 1 more, and the sign for guards has to go.
        Assert.Equal((_match.Bots.Count + 2, true), (bar.PlayersAlive, bar.CountsGuards));
        _match.Kill(guards[0].SceneObject, _match.Bots[0]);
        Assert.Equal((_match.Bots.Count + 1, false), (bar.PlayersAlive, bar.CountsGuards));
    }

    [Fact]
    public void The_winner_is_named_on_his_stage()
    {
        // All opponents are gathered in a new array before the first one falls. The damage is far
        // beyond any health and ignores invincibility, so one hit is enough for each.
        foreach (var other in (SceneObject[])[.. _match.Bots, .. _match.Referee.PlayersCollection.GuardsInGame])
            _match.Ann.Side.Run(() => other.GetComponent<HealthController>()!.TakeDamage(1_000_000, _match.Ann.Own!.SceneObject, ChangeHealthOrigin.DamageBow, true, false));

        // The last opponent's fall is visible for a moment before the layout changes.
        _match.Wait(0.6);
        Assert.Equal(HudLayout.Playing, _match.Find<GameplayView>().Layout);
        _match.Wait(4);
        Assert.Equal(HudLayout.Over, _match.Find<GameplayView>().Layout);
        var winner = Assert.Single(_match.Find<GameplayWinnerView>().Winners);
        Assert.Equal(("ann", true), (winner.Name, winner.IsLocalPlayer));
        // The top bar has no active text any more, so nothing lies over the stage.
        Assert.Empty(_match.Find<TopBarGameInfo>().GetComponentsInChildren<Text>());
    }

    /// <summary>The last opponent often drops a weapon that would trigger an announcement.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_hears_of_a_weapon_on_the_ground_once_the_match_is_over(bool isOver)
    {
        // In one case the match ends before the weapon is found and the news must not appear at
        // all. In the other it is on show already and has to vanish with the end.
        if (isOver)
            Finish();

        _match.Ann.Side.Run(() => _match.Referee.RpcUniqueInteraction(new UniqueInteractionsStruct(false, 0, "", "", SkillCategory.Bomb)));
        _match.Wait(0.3);
        Assert.Equal(!isOver, HasNews());
        if (!isOver)
            Finish();

        Assert.False(HasNews());

        bool HasNews() => _match.Find<AnnouncementsView>().GetComponentsInChildren<Text>().Length > 0;

        void Finish()
        {
            _match.Ann.Side.Run(() => _match.Referee.Notices.NotifyPlayersMatchFinished([_match.Ann.Own!], [], _match.Ann.Own!.NetId, isDraw: false));
            _match.Wait(0.3);
        }
    }

    /// <summary>The winner may have played the same animal as the player.</summary>
    [Fact]
    public void Whoever_has_lost_sees_who_has_won_and_his_own_place()
    {
        var winner = _match.Bots[0].GetComponent<PlayerController>()!;
        _match.Ann.Side.Run(() => _match.Exit.Result.Value = new SummaryScreenModel("", MatchType.MultiplayerSolo, new MatchEndedStruct { RankPosition = 2 }, "cat"));
        _match.Ann.Side.Run(() => _match.Referee.Notices.NotifyPlayersMatchFinished([winner], [_match.Ann.Own!], winner.NetId, isDraw: false));
        _match.Wait(4);
        // The headline is in capitals, so the expected text is converted as well.
        Assert.Contains($"{winner.Profile!.Name} wins!".ToUpperInvariant(), _match.Texts);
        Assert.Contains("Your place: 2", _match.Texts);

        // The text must not cover the winner's head during the leap.
        var place = _match.Find<GameplayWinnerView>().GetComponentsInChildren<Text>().Single(static text => text.Value == "Your place: 2").RectTransform;
        _match.Ann.Side.Run(() =>
        {
            var shown = Runtime.Current.Scenes.FindAll<PlayerRenderer>().Single(static renderer => renderer.SceneObject.ActiveInHierarchy);
            // The top of the head is the upper edge of the mesh, with 0.4 units added for the
            // leap.
            var top = shown.GetComponentInChildren<SkinnedMeshRenderer>()!.Mesh!.Bounds.Max.Y + 0.4f;
            var point = GameplayCameraController.Main!.GetComponentInChildren<Camera>()!.WorldToScreenPoint(shown.Transform.Position + top * Vector3.UnitY);
            Assert.True(CanvasPoints.TryFindLocal(place, new Vector2(point.X, point.Y), out var head));
            // Heights grow upwards, so the head has to lie below the lower edge of the text.
            Assert.InRange(head.Y, float.MinValue, place.Rect.Min.Y);
        });
    }

    [Fact]
    public void Neither_flames_nor_what_players_left_behind_stand_in_the_winners_picture()
    {
        // Flames have to exist before the end, or finding none afterwards would say nothing.
        Assert.NotEmpty(_match.Ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<RedZoneRenderer>()));
        var things = new List<SceneObject>();
        using (_match.Runtime.Enter())
        {
            // Puts one object of each tag into the container, where they are found by tag.
            foreach (var tag in (string[])["Barrel", "Droppable"])
            {
                things.Add(new SceneObject(tag) { Tag = tag });
                SceneObjectContainer.Add(things[^1]);
            }
        }

        _match.Ann.Side.Run(() => _match.Referee.Notices.NotifyPlayersMatchFinished([_match.Ann.Own!], [], _match.Ann.Own!.NetId, isDraw: false));
        _match.Wait(4);
        // The objects are only switched off, so they can still be asked. The flames must not be
        // found any more.
        Assert.All(things, static thing => Assert.False(thing.ActiveSelf));
        Assert.Empty(_match.Ann.Side.Run(static () => Runtime.Current.Scenes.FindAll<RedZoneRenderer>()));
    }

    /// <summary>A match can end while the player lies on the ground or waits for the own return.</summary>
    [Theory]
    [InlineData("trio", "You're down!")]
    [InlineData("deathmatch", "You're out!")]
    public void No_card_about_the_players_fall_covers_the_winners(string mode, string card)
    {
        using var match = new HudMatch(mode);
        match.Kill(match.Ann.Own!.SceneObject, null);
        match.Wait(0.5);
        // Makes sure that the card was on show before the winners came.
        Assert.Contains(card, match.Texts);
        match.Ann.Side.Run(() => match.Referee.Notices.NotifyPlayersMatchFinished([match.Ann.Own], [], match.Ann.Own.NetId, isDraw: false));
        match.Wait(2);
        Assert.Equal(HudLayout.Over, match.Find<GameplayView>().Layout);
        Assert.DoesNotContain(card, match.Texts);
    }

    /// <summary>The first winner stands in the middle.</summary>
    [Fact]
    public void The_card_of_each_winner_stands_under_his_animal()
    {
        PlayerController[] bots = [.. _match.Bots.Select(static bot => bot.GetComponent<PlayerController>()!)];
        // The player is handed over first and the two bots after him, although the message names
        // the first bot as the winner. The order of the list decides who stands where.
        _match.Ann.Side.Run(() => _match.Referee.Notices.NotifyPlayersMatchFinished([_match.Ann.Own!, .. bots[..2]], bots[2..], bots[0].NetId, isDraw: false));
        _match.Wait(4);

        using var scope = _match.Runtime.Enter();
        var (first, last) = GameplayCameraController.Main!.FindWinners();
        CharKillsCountView[] cards = [.. _match.Root.GetComponentsInChildren<CharKillsCountView>().OrderBy(static card => card.Transform.Position.X)];
        // From left to right stand the second, the first and the third of the list.
        Assert.Equal([bots[0].Profile!.Name, "ann", bots[1].Profile!.Name], cards.Select(static card => card.Winner!.Name));
        // The outer cards may be off by one pixel from the animals on the screen.
        Assert.Equal(first.X, MiddleOf(cards[0]), 1f);
        Assert.Equal(last.X, MiddleOf(cards[2]), 1f);

        // Uses the centre of the rectangle, since the position of an element is that of its pivot,
        // which may lie elsewhere.
        static float MiddleOf(CharKillsCountView card) => CanvasPoints.ToScreen(card, card.Transform.TransformPoint(new Vector3(card.RectTransform.Rect.Center, 0))).X;
    }

    public void Dispose() => _match.Dispose();
}
