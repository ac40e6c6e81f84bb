/*
 * Compares what two clients, or one host at two times, see of the same animals and things. A test
 * puts a troupe of actors on the stage, lets them act on the server, and brings the late viewer.
 * Compare then looks several times at the dictionaries from Sight.Of and writes lasting
 * differences to the shared list, which AssertSame reports at the end. Each test sets the match
 * first, then calls ClearStage, and calls Enter before any actor acts, because Enter gives the
 * actors their bodies.
 */
using System.Numerics;
using System.Reflection;
using Engine.Network;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Configuration;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;
using Game.Platform.Objects;
using Protos;

namespace Game.Match.Tests.Players;

/// <summary>What players see of others does not depend on when they came.</summary>
/// <remarks>All animals take part, with all items and consumables of the game shared out among them.</remarks>
public sealed class ObserverTests : IDisposable
{
    /// <summary>
    /// The cast is played in troupes of this size, so that the circle does not get too crowded.
    /// </summary>
    private const int SizeOfTroupe = 15;
    /// <summary>
    /// The number of looks within one comparison. A part is reported if it differs in all of them.
    /// </summary>
    private const int Steps = 4;

    /// <summary>The seconds from which on a difference between animals matters. The rest of a pose or of a dash does not.</summary>
    private const double Lasting = 2;

    /// <summary>
    /// The middle of the circle. The other place lies 140 units from it, out of sight, and the bots
    /// are sent to its mirror image.
    /// </summary>
    private static readonly Vector3 Stage = new(10, 0, 0);
    private static readonly Vector3 Away = new(150, 0, 0);

    /// <summary>
    /// The actors whose bodies are in the match now. Enter replaces them, and Gather and All work
    /// on whoever is in here.
    /// </summary>
    private readonly List<Actor> _troupe = [];
    /// <summary>
    /// Collects the differences of a whole test, so that one run tells about all animals instead of
    /// stopping at the first.
    /// </summary>
    private readonly List<string> _found = [];
    private OpenMatch _match = null!;

    /// <summary>The radius of the circle in which the animals stand.</summary>
    private float _radius = 8;

    public void Dispose() => _match.Dispose();

    /// <summary>Bob watches all the time, while Cal comes in the middle of specials and effects, and after a death that has ended them.</summary>
    [Fact]
    public void Whoever_comes_late_sees_the_same()
    {
        // In a deathmatch the animals respawn after the death in the middle of the test, so they
        // can be compared again.
        _match = OpenMatch.Dedicated(gameMode: "deathmatch", animals: AllAnimals);
        var (bob, cal) = (_match.Join("bob"), _match.Join("cal"));
        ClearStage();
        Go(bob, Stage);
        foreach (var animals in Cast().Chunk(SizeOfTroupe))
        {
            // Cal leaves before the next troupe enters, so that he has not seen its beginning.
            Go(cal, Away);
            Enter(animals);
            All(static actor => actor.UseSpecial());
            CompareLate("special");
            All(static actor => actor.UseThings());
            Flood(BiomeType.Water);
            CompareLate("things and water");
            Flood(BiomeType.None);
            // The special starts half a second before the death, so the death cuts it off. Nothing
            // of it may stay behind for either viewer.
            All(static actor => actor.UseSpecial());
            _match.Wait(0.5);
            _match.Kill(_troupe.Select(static actor => actor.Body));
            _match.Wait(4);
            // The respawn may have put the animals elsewhere, so they are brought back into view.
            Gather();
            All(static actor => actor.TakeUpWeapons());
            // Locks movement for 3 seconds, which are 60 ticks. CompareLate takes its last look
            // 0.5 + 0.3 + 2 = 2.8 seconds after this, so the stun lasts through all looks.
            All(static actor => actor.Body.GetComponent<MovementController>()!.LockMovement(LockOrigin.Stun, 3 * GameConstants.TicksPerSecond, int.MaxValue));
            CompareLate("stun after a death");
            All(static actor => actor.Shoot());

            // The weapons stay in the hands after the shots are over. Some shots have carried their animals away.
            _match.Wait(2);
            Gather();
            CompareLate("shots");
            // Comes last for a troupe, because nothing takes the animals out of the bush again
            // before the next ones replace them.
            HideFrom(bob);
        }

        AssertSame();

        void CompareLate(string when) => this.CompareLate(when, bob, cal);
    }

    /// <summary>Fire has lit the candle on the guard's head before Cal comes.</summary>
    [Fact]
    public void Whoever_comes_late_sees_the_candle_of_a_guard()
    {
        _match = OpenMatch.Dedicated();
        var (bob, cal) = (_match.Join("bob"), _match.Join("cal"));
        ClearStage();
        Go(bob, Stage);
        Go(cal, Away);
        Enter([new Actor("guard_unique")]);
        // One point of damage by fire is enough to light the candle without killing the guard.
        All(static actor => actor.Body.GetComponent<HealthController>()!.TakeDamage(1, null, ChangeHealthOrigin.DamageMolotov, bypassInvincibility: true, isCritical: false));
        CompareLate("candle", bob, cal);
        // Makes sure that Bob does see the candle. Two viewers who both lack it would agree as
        // well.
        Assert.Contains(Sight.Of(bob, Stage), static part => part.Key.Contains("/Candle/", StringComparison.Ordinal));
        AssertSame();
    }

    /// <summary>Cal comes, and then loses the connection and comes back, when things have appeared, are damaged, and are over.</summary>
    [Fact]
    public void Whoever_comes_late_or_comes_back_sees_the_same_things()
    {
        _match = OpenMatch.Dedicated(animals: AllAnimals);
        var (bob, cal) = (_match.Join("bob"), _match.Join("cal"));

        // Clients receive traps that wait only from 8 units on.
        _radius = 7;
        ClearStage();
        Go(bob, Stage);
        foreach (var animals in Cast().Chunk(SizeOfTroupe))
        {
            Go(cal, Away);
            Enter(animals);
            // Protects just the players that exist at this moment, so it has to follow Enter.
            ProtectPlayers();
            PlaceCover();
            All(static actor => actor.UseSpecial());
            CompareThings("special");
            All(static actor => actor.UseThings());
            All(static actor => actor.TakeUpWeapons());
            All(static actor => actor.Shoot());
            CompareThings("things and shots");
            All(static actor => actor.UseSpecial());
            // Sets up a second row of cover, since the shots may have worn down the first before
            // the damage is compared.
            PlaceCover();
            Damage(0.5f);
            CompareThings("damaged");
            // Each animal takes the place of its neighbour in the circle, where it meets what that
            // neighbour has left.
            Gather(shift: 1);
            // A full share takes away as much as the maximum health, so whatever is still left of
            // the cover goes now.
            Damage(1);
            CompareThings("over");
        }

        AssertSame();

        void CompareThings(string when)
        {
            _match.Wait(0.2);
            Go(cal, Stage);
            Compare("late");
            // Replaces the captured variable, so the comparison after it and the later rounds look
            // through the new connection.
            cal = _match.Return(cal, "cal");
            Compare("back");
            Go(cal, Away);

            // Whatever is over by now may still fade for Bob.
            void Compare(string how)
            {
                // Taken once, before the looks begin. Things that the server is already fading out
                // are left out of Bob's sight, because a client that has just come need not
                // receive them.
                var over = Ids(static thing => thing.IsFading);
                this.Compare($"{when}, {how}", () => Things(bob).Where(part => !over.Contains(IdOf(part.Key))).ToDictionary(), () => Things(cal), seconds: 0.6);
            }
        }

        Dictionary<string, string> Things(Visitor viewer)
        {
            // Keeps the network objects that are no players. The animals themselves are compared
            // in other tests.
            var things = Ids(static thing => !thing.GetComponent<PlayerController>().Exists());
            // The key of a part holds the name and the number of its object: IdOf turns a key such
            // as "/Trap#42/Body" into "42", which is then looked up among the server's ids. A name
            // without a number finds no match and is dropped.
            return Sight.Of(viewer, Stage, bob, cal).Where(part => things.Contains(IdOf(part.Key))).ToDictionary();
        }

        HashSet<string> Ids(Func<NetworkIdentity, bool> isMeant) =>
            _match.ServerSide.Run(() => Runtime.Current.Get<NetworkServer>().Objects.Where(isMeant).Select(static thing => $"{thing.NetId}").ToHashSet());

        // The number behind the name of the object to which the part belongs.
        static string IdOf(string part) => part.Split('/', ' ')[1].Split('#').Last();
    }

    /// <summary>Whatever a player has left behind either serves or hurts others, or goes with the player.</summary>
    [Fact]
    public void Only_cover_and_traps_outlast_whoever_left_them()
    {
        _match = OpenMatch.Dedicated(animals: AllAnimals);
        _match.Join("bob");
        ClearStage();
        // Counts by name what the arena holds before the troupe comes, so that its own objects are
        // not taken for leftovers.
        var before = Count();
        Enter(Cast());
        ProtectPlayers();
        All(static actor => actor.UseSpecial());
        _match.Wait(1);
        All(static actor => actor.UseThings());
        All(static actor => actor.TakeUpWeapons());
        All(static actor => actor.Shoot());
        _match.Wait(1);
        // An empty troupe removes the former animals and their minions without bringing new ones.
        Enter([]);
        // Gives shots, fires and other short-lived things time to end.
        _match.Wait(12);
        // Reports each kind of object of which there are more than before, except the listed ones,
        // which may outlast their owners.
        Assert.Empty(Count().Where(now => now.Value > before.GetValueOrDefault(now.Key)).Select(static now => now.Key).Except(
            [nameof(DestructibleBoxController), nameof(LogBarrierController), nameof(TrapController), nameof(LavaBombController), nameof(LavaBombFireAreaController)]));

        Dictionary<string, int> Count() => _match.ServerSide.Run(static () => Runtime.Current.Get<NetworkServer>().Objects.CountBy(static thing => thing.Name).ToDictionary());
    }

    /// <summary>Bob watches the animals that show their own player more than others, and then the one that Cal has watched all the time.</summary>
    [Fact]
    public void Whoever_turns_to_another_player_sees_the_same()
    {
        _match = OpenMatch.Dedicated(animals: AllAnimals);
        var (bob, cal) = (_match.Join("bob"), _match.Join("cal"));
        ClearStage();
        Go(bob, Stage);
        var cast = Cast();
        Enter(cast);
        // Notes for each animal which kinds of components in Bob's copy of it treat the watching
        // player in a special way.
        var parts = cast.Select(actor => bob.Side.Run(() => FindPartsForViewer(bob.Side.Find(actor.Player).SceneObject))).ToArray();
        // Picks the animals with such a component that not all animals have. If all have A and
        // just the second has B, then B is missing from some set, and the second animal is picked.
        var watched = cast.Where((_, number) => parts[number].Any(part => !parts.All(others => others.Contains(part)))).ToArray();
        Assert.NotEmpty(watched);
        // An animal without such a component goes first. Cal watches it all the time, and the
        // picked ones follow it, for Bob to turn to.
        Enter([cast.Except(watched).First(), .. watched]);
        var watchers = new List<PlayerSpectatorController>();
        foreach (var player in (Visitor[])[bob, cal])
        {
            // Kills one viewer after the other. Leaving out the controllers already known finds
            // the new one each time, so the first watcher is Bob's and the second is Cal's.
            _match.Kill([_match.ServerSide.Find(player.Own!).SceneObject]);
            watchers.AddRange(_match.ServerSide.Run(() => Runtime.Current.Scenes.FindAll<PlayerSpectatorController>().Except(watchers).ToArray()));
        }

        _match.Wait(3);
        // Both begin with the same animal, so that the two screens differ later just by where Bob
        // has turned in between.
        watchers.ForEach(watcher => Watch(watcher, _troupe[0]));
        _match.Wait(1);
        var bush = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true };
        // The bush and the blindness below change the picture for whoever watches an animal, so
        // they would show up if something stayed behind after a change of target.
        foreach (var side in _match.Sides)
            side.Run(() => _troupe.ForEach(actor => side.Find(actor.Player).GetComponent<VisibilityController>()!.InjectConfiguration(bush)));

        All(static actor => actor.Body.GetComponent<VisibilityController>()!.ApplyBlindness(4, EffectType.Blind));
        foreach (var actor in _troupe.Skip(1))
        {
            // Bob turns to the animal first, so its special starts while he watches it, and he
            // leaves for the next one 0.6 seconds later.
            Watch(watchers[0], actor);
            _match.ServerSide.Run(actor.UseSpecial);
            _match.Wait(0.6);
        }

        // The specials have carried some of them away.
        Gather();
        // Bob comes back to the animal that Cal has not left, and from now on the two have to see
        // the same.
        Watch(watchers[0], _troupe[0]);
        _match.Wait(0.6);
        Compare("turned", () => Sight.Of(bob, Stage), () => Sight.Of(cal, Stage));
        AssertSame();

        void Watch(PlayerSpectatorController watcher, Actor actor) => _match.ServerSide.Run(() => watcher.SetTarget(actor.Body));

        // Finds component types with a non-public property of the type MainPlayerHolder. Just what
        // a type declares itself counts, and inactive parts are searched too, since an animal may
        // have them switched off for now.
        static HashSet<Type> FindPartsForViewer(SceneObject body) =>
            [.. body.GetComponentsInChildren<Component>(includeInactive: true).Select(static part => part.GetType()).Where(static type =>
                type.GetProperties(BindingFlags.Instance | BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Any(static property => property.PropertyType == typeof(MainPlayerHolder)))];
    }

    /// <summary>A host keeps all animals with their looks, and switches off those that its player does not see.</summary>
    [Fact]
    public void Whoever_hosts_sees_the_same_when_he_comes_back()
    {
        (_match, var bob) = OpenMatch.Hosted("bob", animals: AllAnimals);
        ClearStage();
        Go(bob, Stage);
        Enter(Cast());

        // The owl's first critical hit takes five seconds.
        _match.Wait(5);
        // Takes one picture as the measure. Compare holds it against four new pictures over two
        // seconds, so a look that needs a moment to come back is accepted.
        var before = Look();
        Go(bob, Away);
        _match.Wait(2);
        Go(bob, Stage);
        _match.Wait(1);
        Compare("back", () => before, Look);
        AssertSame();

        // The fire comes closer meanwhile.
        Dictionary<string, string> Look() => Sight.Of(bob, Stage, bob).Where(static part => !part.Key.StartsWith("/RedZone", StringComparison.Ordinal)).ToDictionary();
    }

    /// <summary>The game has 20 ticks a second, and screens show more frames. Bob runs away from a bow, whose title follows him.</summary>
    [Fact]
    public void Whatever_moves_does_so_in_each_frame()
    {
        _match = OpenMatch.Dedicated(animals: AllAnimals);
        var bob = _match.Join("bob");
        ClearStage();
        Go(bob, Stage);
        // A wider circle leaves Bob and the bow in the middle more room.
        _radius = 12;
        Enter(Cast());
        ProtectPlayers();
        _match.ServerSide.Run(static () =>
        {
            var bow = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(Stage, Quaternion.Identity);
            // The title that follows Bob belongs to a dropped skill, so the bow gets its profile
            // before it is spawned for the clients.
            bow.SetSkillProfile(GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow).GetSkillProfile(SkillRarity.Epic)!, DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(bow.SceneObject);
        });
        _match.Wait(1);
        // Bob runs along one axis during the specials and along the other during the shots, so
        // things that follow him have to move the whole time.
        bob.Run(0.5f, 0);
        All(static actor => actor.UseSpecial());
        Watch(seconds: 2);
        bob.Run(0, 0.5f);
        All(static actor => actor.TakeUpWeapons());
        All(static actor => actor.Shoot());
        Watch(seconds: 1);
        AssertSame();

        void Watch(double seconds)
        {
            // Holds for each renderer its last place, the lengths of the last two steps, and the
            // number of jerks so far.
            var ways = new Dictionary<Renderer, (Vector3 Place, float Before, float Last, int Jerks)>();
            // One round is one frame of 1/60 second, so two seconds are 120 frames, while the game
            // makes just 40 ticks in them.
            for (var frames = seconds * 60; frames > 0; frames--)
            {
                _match.Wait(1.0 / 60, static _ => 60);
                bob.Side.Run(() =>
                {
                    foreach (var part in Runtime.Current.Scenes.FindAll<Renderer>())
                    {
                        var place = part.Transform.Position;
                        // A part that appears now starts at its own place without any steps, so
                        // its appearance is not counted as a movement.
                        var before = ways.GetValueOrDefault(part, (place, 0, 0, 0));
                        var way = ways[part] = Follow(before, place);
                        // The count grows by at most one in a frame, so the condition holds once,
                        // at the step from 5 to 6, and a part is reported once within a call of
                        // Watch. A few single jerks, such as a warp, are forgiven.
                        if (way.Jerks > 5 && before.Jerks <= 5)
                            _found.Add($"{part.GetType().Name} {part.Name} moves only with ticks");
                    }
                });
            }
        }

        // A jerk is a frame with a step between two without any.
        static (Vector3 Place, float Before, float Last, int Jerks) Follow((Vector3 Place, float Before, float Last, int Jerks) way, Vector3 place)
        {
            // Steps of 0, 0.3 and 0 make a jerk: 0.3 is above 0.04, and both neighbours are below
            // 0.03. Even steps of 0.1 make none, as the one before is not below 0.01. Something
            // that moves with ticks alone jumps in about every third frame and soon passes the
            // limit.
            var step = Vector3.Distance(way.Place, place);
            var isJerk = way.Last > 0.04f && way.Before < 0.1f * way.Last && step < 0.1f * way.Last;
            return (place, way.Last, step, way.Jerks + (isJerk ? 1 : 0));
        }
    }

    private static string[] AllAnimals => [.. Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None).Select(static animal => animal.ToCharacterId()!)];

    /// <summary>Removes everything from the stage that looks different to each player anyway.</summary>
    private void ClearStage()
    {
        // The bots need time to enter the match before they can be sent away.
        _match.Wait(4);
        foreach (var bot in _match.Referee.PlayersCollection.BotsInGame)
            Put(bot, -Away);

        _match.ServerSide.Run(static () =>
        {
            Runtime.Current.Get<ServerDefines>().CheatsEnabled = true;
            // Copied to an array first, because unspawning changes the scene that is being
            // searched.
            foreach (var drop in Runtime.Current.Scenes.FindAll<DroppableController>().ToArray())
                drop.Unspawn();
        });
    }

    /// <summary>Lets all players survive what follows.</summary>
    private void ProtectPlayers() => _match.ServerSide.Run(static () =>
    {
        // Covers the players that are in the scene now. Whoever enters later is not protected
        // without another call.
        foreach (var health in Runtime.Current.Scenes.FindAll<HealthController>().Where(static health => health.IsPlayer))
            health.SetInvincible(true);
    });

    /// <summary>Places everything on the stage that has health and is no player.</summary>
    private void PlaceCover() => _match.ServerSide.Run(static () =>
    {
        var factory = GameCore.Instance!.SceneObjectFactory;
        // Takes the classes marked as spawned whose template has health. They stand in a row 3
        // units apart: number 0 at X = 10 - 4 = 6, number 1 at 9, number 2 at 12, each 3 units
        // behind the stage.
        foreach (var (number, spawned) in Classes.With<SpawnedAttribute>().Where(spawned => factory.GetTemplateFromBundle(spawned.Template)!.GetComponent<HealthController>().Exists()).Index())
            ServerSpawnController.SpawnObject(factory.Instantiate<NetworkBehaviour>(spawned.Template, Stage + new Vector3(3 * number - 4, 0, 3), Quaternion.Identity).SceneObject);
    });

    /// <summary>Takes a share of their health from all things that are no players.</summary>
    private void Damage(float share) => _match.ServerSide.Run(() =>
    {
        // The array is needed since a thing may leave the scene as it dies. The share is taken
        // from the maximum health and not from what is left, so two halves destroy a thing.
        foreach (var health in Runtime.Current.Scenes.FindAll<HealthController>().Where(static health => !health.IsPlayer && !health.IsDead()).ToArray())
            health.TakeDamage((int)(health.MaxHealth * share), null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
    });

    /// <summary>Shares out all items and consumables of the game among its animals.</summary>
    private Actor[] Cast() => _match.ServerSide.Run(static () =>
    {
        var cast = AllAnimals.Select(static animal => new Actor(animal)).ToArray();
        Share(LocalMetagameConfigClient.GetLocalGameConfig().ConfigItems.Items, static (actor, item) => actor.Items.Add(new PlayerProfileItem { Key = item.Key, Level = 10 }));
        Share(GameCore.Config.SkillsConfig.SkillObjects.Where(static skill => skill.Category == SkillCategory.Consumable), static (actor, thing) => actor.Consumables.Add(thing));
        return cast;

        void Share<T>(IEnumerable<T> things, Action<Actor, T> give)
        {
            // Deals the things out in turn: with 3 animals, numbers 0, 3 and 6 go to the first.
            // Items and consumables are counted separately, so both begin with the first animal.
            foreach (var (number, thing) in things.Index())
                give(cast[number % cast.Length], thing);
        }
    });

    /// <summary>Replaces the former animals and their minions.</summary>
    private void Enter(Actor[] actors)
    {
        _match.ServerSide.Run(() =>
        {
            foreach (var former in _troupe)
            {
                var owner = former.Player.NetId;
                // Minions are known by the NetId of their parent, so they are removed while the
                // owner and its number are still there.
                foreach (var minion in SceneObjectContainer.GetSceneObjectsWithTag("Player").Where(other => other.GetComponent<PlayerController>() is { } child && child.ParentNetId == owner).ToArray())
                    ServerSpawnController.UnSpawn(minion);

                // The referee forgets the player before the body is taken out of the match.
                _match.Referee.RemovePlayer(former.Body);
                ServerSpawnController.UnSpawn(former.Body);
            }

            _troupe.Clear();
            _troupe.AddRange(actors);
            foreach (var actor in actors)
            {
                // From here on the actor has a body, on which its other methods depend. The same
                // actor may enter again later and then gets a new one.
                actor.Body = _match.Referee.SpawnerServer!.SpawnDummy(actor.Profile, Stage);
                _match.Referee.AddPlayer(actor.Body, isBot: true, connection: null);
            }
        });
        // The bodies all spawn on the stage itself, so they are spread out before the clients get
        // a second to receive them.
        Gather();
        _match.Wait(1);
    }

    /// <summary>Puts the animals in a circle around the stage, each at the place of another one that is so many places farther.</summary>
    private void Gather(int shift = 0)
    {
        foreach (var (number, actor) in _troupe.Index())
        {
            // Shares the full turn among the animals. With four of them and a radius of 8, number
            // 0 stands 8 units along Z, and a shift of 1 moves it to 8 units along X, where number
            // 1 was. An empty troupe skips the loop, so there is no division by zero.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (number + shift) / _troupe.Count);
            Put(actor.Body, Stage + _radius * new Vector3(sin, 0, cos));
        }
    }

    /// <summary>Hides all animals in a bush, and reports the effects that still show a player where they are.</summary>
    private void HideFrom(Visitor viewer)
    {
        // Each side keeps its own visibility, so the bush is added to the copy of each animal on
        // all of them.
        foreach (var side in _match.Sides)
            side.Run(() => _troupe.ForEach(actor => side.Find(actor.Player).GetComponent<VisibilityController>()!.InjectConfiguration(GameCore.Config.Load<VisibilityConfig>("HidingInBush")!)));

        _match.Wait(2);
        // Asks the server who is really invisible to the viewer, as some animals may be seen in
        // spite of the bush. Their effects are no mistake and are not searched.
        var hidden = _match.ServerSide.Run(() => _troupe.Where(actor =>
            actor.Body.GetComponent<VisibilityController>()!.IsVisibleBy(_match.ServerSide.Find(viewer.Own!).GetComponent<VisibilityController>()) == VisibilityStatus.Invisible).ToArray());
        // Guards against a check that passes because hardly anybody was hidden.
        Assert.True(hidden.Length > _troupe.Count / 2, "Most animals can hide.");
        viewer.Side.Run(() => _found.AddRange(
            from actor in hidden
            from effect in viewer.Side.Find(actor.Player).GetComponentsInChildren<ParticleSystem>()
            where IsSeen(effect)
            select $"hidden {actor.Key}: {effect.Name}"));

        static bool IsSeen(ParticleSystem effect)
        {
            // A system may run without showing anything, so its living particles are read, and one
            // that is not fully transparent counts as seen.
            var particles = new Particle[effect.Main.MaxParticles];
            return particles.AsSpan(0, effect.GetParticles(particles)).ToArray().Any(static particle => particle.StartColor.A > 0);
        }
    }

    /// <summary>
    /// Runs on the server, in the order of the troupe. The methods of an actor rely on this,
    /// because they use the current runtime.
    /// </summary>
    private void All(Action<Actor> act) => _match.ServerSide.Run(() => _troupe.ForEach(act));

    private void Flood(BiomeType ground)
    {
        // Changes the ground for the animals on each side, as clients and server judge it with
        // their own managers.
        foreach (var side in _match.Sides)
            side.Run(() => GameCore.Instance!.BiomeManager.QuadBiome = new QuadTree<BiomeTuple>(64, 1, _ => new BiomeTuple(ground, 1)));
    }

    private void AssertSame() => Assert.True(_found.Count == 0, string.Join('\n', _found));

    /// <param name="seconds">The seconds from which on a difference matters.</param>
    private void Compare(string when, Func<Dictionary<string, string>> getSight, Func<Dictionary<string, string>> getOther, double seconds = Lasting)
    {
        // Counts for each part in how many looks it has differed.
        var differing = new Dictionary<string, int>();
        // Spreads the looks evenly: 2 seconds and 4 steps give looks after 0.5, 1, 1.5 and 2
        // seconds.
        for (var steps = Steps; steps > 0; steps--)
        {
            _match.Wait(seconds / Steps);
            var (sight, other) = (getSight(), getOther());
            // Goes through the parts of both viewers, so that a part which just one of them has is
            // compared with "nothing".
            foreach (var part in sight.Keys.Union(other.Keys))
            {
                var (look, otherLook) = (sight.GetValueOrDefault(part, "nothing"), other.GetValueOrDefault(part, "nothing"));
                if (look == otherLook)
                    continue;

                differing[part] = differing.GetValueOrDefault(part) + 1;
                // Reached just if the part differed in each look, and so at the last one, whose
                // values the message shows. A part that agreed even once is taken for a passing
                // difference.
                if (differing[part] == Steps)
                    _found.Add($"{when}: {part}: {look}, but {otherLook}");
            }
        }
    }

    /// <summary>Lets one player come to the stage, and compares what both see.</summary>
    private void CompareLate(string when, Visitor present, Visitor late)
    {
        // Lets what was just started get under way, so that the late viewer comes into the middle
        // of it.
        _match.Wait(0.5);
        Go(late, Stage);
        _match.Wait(0.3);
        Compare(when, () => Sight.Of(present, Stage, present, late), () => Sight.Of(late, Stage, present, late));
        // Sends the viewer away again, so that the next comparison also begins with an arrival.
        Go(late, Away);
    }

    /// <summary>
    /// Warps a viewer and has the server work out at once who observes what, so that the stage
    /// appears or vanishes without waiting for the next regular round.
    /// </summary>
    private void Go(Visitor player, Vector3 place)
    {
        Put(_match.ServerSide.Find(player.Own!).SceneObject, place);
        _match.ServerSide.Run(static () =>
        {
            var server = Runtime.Current.Get<NetworkServer>();
            foreach (var thing in server.Objects.ToArray())
                server.RebuildObservers(thing);
        });
    }

    private void Put(SceneObject player, Vector3 place) => _match.ServerSide.Run(() => player.GetComponent<MovementController>()!.SyncWarp(place));

    /// <summary>
    /// One animal of the cast with its share of items and consumables. Its actions go to the
    /// server's copy of the body, so they have to run on the server and after Enter.
    /// </summary>
    private sealed class Actor(string key)
    {
        private static readonly InventorySlotType[] Weapons = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

        public string Key => key;

        public List<PlayerProfileItem> Items { get; } = [];

        public List<SkillObject> Consumables { get; } = [];

        public SceneObject Body { get; set; } = null!;

        public PlayerController Player => Body.GetComponent<PlayerController>()!;

        private GameInventoryController Inventory => Body.GetComponent<GameInventoryController>()!;

        /// <summary>
        /// The key serves for all names, and the animal's own instinct is both earned and active,
        /// so that its effects are compared as well.
        /// </summary>
        public PlayerProfile Profile => new(
            key, key, key, key, items: new PlayerProfileItems { Items = { Items } }, activePrimalInstinct: $"{key}_instinct",
            characterUpgrade: new ProfileCharacterUpgrade { AchievedPrimalInstincts = new AchievedPrimalInstincts { Keys = { $"{key}_instinct" } } });

        public void UseSpecial()
        {
            // The tests use specials again after a short time, so the cooldown must not swallow
            // the input.
            Inventory.ResetCooldown(InventorySlotType.Special);
            Input(new SpecialGameInput(InventorySlotType.Special, GameCore.Tick, 0, Vector2.UnitY));
        }

        /// <summary>Uses the consumables, and takes a wound, which some items answer.</summary>
        public void UseThings()
        {
            foreach (var thing in Consumables)
            {
                // Puts one consumable after the other into the same slot and uses it at once, so
                // an animal can use more of them than it has slots.
                Inventory.AddSkillInSlot(InventorySlotType.FirstConsumable, thing.GetSkillProfile(SkillRarity.None)!);
                Input(new ConsumableGameInput(InventorySlotType.FirstConsumable, GameCore.Tick, Vector2.UnitX, 0));
            }

            var health = Body.GetComponent<HealthController>()!;
            // Half of the current health, rounded down, cannot kill: 101 loses 50, and 1 loses
            // nothing.
            health.TakeDamage(health.CurrentHealth / 2, null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        }

        public void TakeUpWeapons()
        {
            // The first weapon is taken up first. Shoot goes the other way round and ends with it.
            foreach (var slot in Weapons)
            {
                var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(Inventory.GetSupportedCategory(slot));
                Inventory.AddSkill(weapon.GetSkillProfile(SkillRarity.Epic)!, out _);
            }
        }

        /// <summary>Fires all weapons away from the stage, and last the one that was taken up first.</summary>
        public void Shoot()
        {
            // Points from the stage to the animal. An animal exactly on the stage would have no
            // direction to normalize, so Gather has to have placed it in the circle before.
            var direction = Vector2.Normalize((Body.Transform.Position - Stage).ToVector2());
            foreach (var slot in Weapons.Reverse())
                Input(new ShootGameInput(slot, GameCore.Tick, 0, direction));
        }

        /// <summary>
        /// Adds the input to the server's controller directly, since these animals have no client
        /// that could send it.
        /// </summary>
        private void Input<T>(T input) where T : struct, IGameInput<T> =>
            Body.GetComponent<GameInputController>()!.AddInput(input, sendToServer: true, serverValidation: false);
    }
}
