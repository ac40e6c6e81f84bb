/*
 * Plays skill sequences, loaded from XML, on a server without clients, and checks the order and
 * the tick of their steps. The constructor writes Content to a temporary folder and opens it in
 * the server's asset database, after which templates can be registered and spawned. Hero connects
 * the sequencer's notifications to _heard, which the tests compare with the expected course. The
 * last test needs none of that and checks the wait conditions of routines alone.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Tests.Specials;

public sealed class SkillSequenceTests : IDisposable
{
    /// <summary>
    /// Steps are numbered from 0 in the order of their items. The empty item in Whirl is step 1: it
    /// does nothing, but still begins, ends and takes its turn.
    /// </summary>
    private const string Content = """
        <Assets>
          <SkillSequence name="Whirl">
            <skillElements>
              <item><skillScript><SphereDetector/></skillScript><parameters floatDictionary="Radius: 3"/></item>
              <item/>
              <item><skillScript><DamageEnemyTargets/></skillScript><parameters integerDictionary="Damage: 70" byteDictionary="ChangeHealthOrigin: 110"/></item>
              <item><skillScript><AwaitTime><parameters floatDictionary="Duration: 0.002"/></AwaitTime></skillScript></item>
              <item><skillScript><BecameVisible/></skillScript></item>
            </skillElements>
          </SkillSequence>
          <SkillSequence name="Leap">
            <skillElements>
              <item><skillScript><DisableInput/></skillScript><parameters integerDictionary="Duration: 5"/></item>
              <item><skillScript><JumpToTarget/></skillScript><parameters floatDictionary="Speed: 250"/></item>
            </skillElements>
          </SkillSequence>
          <Template name="Leaper" template="@Character">
            <SkillSequencer playerController="#player" gameInputController="#target" skillSequence="@Leap"/>
            <PlayerController id="player"/>
            <Object name="Target" position="-4 0 0"><NetworkIdentity/><GameInputController id="target"/></Object>
          </Template>
          <Template name="Hero">
            <NetworkIdentity/>
            <PlayerController id="player"/>
            <SphereCollider radius="0.5"/>
            <HealthController maxHealth="100"/>
            <SkillSequencer playerController="#player" skillSequence="@Whirl"/>
          </Template>
        </Assets>
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("sequence").FullName;
    private readonly MatchWorld _world = new(clients: 0);
    /// <summary>
    /// Shared by all heroes of a test, and entries carry no name, so a test can tell heroes apart
    /// only by when an entry appears.
    /// </summary>
    private readonly List<string> _heard = [];

    public SkillSequenceTests()
    {
        File.WriteAllText(Path.Combine(_folder, "Whirl.set.xml"), Content);
        // Has to come before a template is registered, since "Hero" and "Leaper" are defined in
        // this folder's file.
        _world.Server.Run(() => Runtime.Current.Get<AssetDatabase>().Open(_folder));
        _world.Register("Hero");
    }

    public void Dispose()
    {
        // The world goes first, because its asset database was opened on the folder that is
        // deleted next.
        _world.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Steps_follow_each_other_frame_by_frame()
    {
        var hero = Hero(Vector3.Zero);
        var enemy = Hero(new Vector3(2, 0, 0));
        var distant = Hero(new Vector3(9, 0, 0));
        _world.Ticks(50);
        _world.Server.Run(hero.Execute);
        _world.Ticks(2);
        // Executing again while the sequence runs changes nothing: the entries below are those of
        // a single run, with no second "end 0".
        _world.Server.Run(hero.Execute);
        Assert.Equal(["end 0", "begin 1", "end 1", "begin 2"], _heard);
        // With a radius of 3 the detector finds the hero itself and the enemy at 2, but not the
        // one at 9. The damage then spares the hero, as it goes to enemies only: 100 - 70 = 30 for
        // one of the three.
        Assert.Equal(2, hero.Targets.Count);

        _world.Ticks(1);
        Assert.Equal([100, 30, 100], new SkillSequencer[] { hero, enemy, distant }.Select(static who => who.GetComponent<HealthController>()!.CurrentHealth));
        Assert.Equal(ChangeHealthOrigin.DamageSpecial, enemy.GetComponent<HealthController>()!.LastChangeHealthOrigin);

        _world.Ticks(1);
        Assert.Equal("begin 3", _heard[^1]);
        // The wait of step 3 is so short that it costs one tick: it begins on the fourth tick
        // after the start, and step 4 on the fifth.
        _world.Ticks(1);
        Assert.Equal("begin 4", _heard[^1]);
        _world.Ticks(1);
        Assert.Equal(["end 4", "finished"], _heard[^2..]);
    }

    [Fact]
    public void Players_run_the_same_sequence_on_their_own()
    {
        var first = Hero(Vector3.Zero);
        var second = Hero(new Vector3(50, 0, 0));
        _world.Ticks(1);
        _world.Server.Run(first.Execute);
        _world.Ticks(1);
        _world.Server.Run(second.Execute);
        // Aborting first ends the step that is running, here step 1, and only then reports the
        // interruption. The second hero has been started but not ticked, so it has added nothing
        // yet.
        _world.Server.Run(first.AbortExecution);
        Assert.Equal(["end 0", "begin 1", "end 1", "interrupted"], _heard);

        _heard.Clear();
        _world.Ticks(1);
        // The second hero begins at its own step 0. If progress were kept in the sequence that
        // both share, the abort or the steps of the first one would show here.
        Assert.Equal(["end 0", "begin 1"], _heard);
    }

    [Fact]
    public void A_leap_holds_the_player_and_moves_it()
    {
        _world.Register("Leaper");
        var leaper = _world.Spawn<SkillSequencer>("Leaper");
        var movement = leaper.GetComponent<MovementController>()!;
        _world.Ticks(2);
        _world.Server.Run(leaper.Execute);
        // Long enough to be in the middle of the hold, which is over by the second check, 20 ticks
        // later.
        _world.Ticks(4);
        Assert.True(_world.Server.Run(() => movement.IsLocked));

        // The target of the leap is relative to the character, which is turned around when it is created.
        Assert.InRange(movement.Transform.Position.X, 0.5f, 10);
        _world.Ticks(20);
        Assert.False(_world.Server.Run(() => movement.IsLocked));
    }

    [Fact]
    public void Routines_can_wait_for_ticks()
    {
        _world.Server.Run(() =>
        {
            var (three, more, never) = (new WaitGameplayFor(3), new WaitGameplayForSeconds(3), new WaitUntilWithTimeout(static () => false, 3));
            // A condition that throws ends the wait instead of breaking the routine, and the
            // exception is kept for the caller to look at.
            var broken = new WaitUntilWithTimeout(static () => throw new InvalidOperationException(), 3);
            Assert.False(broken.KeepWaiting);
            Assert.NotNull(broken.Exception);
            Assert.False(new WaitUntilWithTimeout(static () => true, 3).KeepWaiting);

            var waited = new List<(bool, bool, bool)>();
            for (var i = 0; i < 4; i++)
            {
                _world.Ticks(1);
                waited.Add((three.KeepWaiting, more.KeepWaiting, never.KeepWaiting));
            }

            // One entry per tick: the wait for 3 ticks lets go on the third, the other two hold
            // through the third and let go on the fourth.
            Assert.Equal([(true, true, true), (true, true, true), (false, true, true), (false, false, false)], waited);
        });
    }

    private SkillSequencer Hero(Vector3 position)
    {
        var hero = _world.Spawn<SkillSequencer>("Hero", position: position);
        hero.NotifyStepBegin = step => _heard.Add($"begin {step}");
        hero.NotifyStepEnd = step => _heard.Add($"end {step}");
        hero.NotifyExecutionFinished = _ => _heard.Add("finished");
        hero.NotifyExecutionInterrupted = _ => _heard.Add("interrupted");
        return hero;
    }
}
