/*
 * Follows a triggered skill from its XML definition to the ability graphs it runs. The first test
 * gives the skill to a player through TriggerExecutionController, then starts the match and enters
 * a building, and after each step looks at what the graphs have left behind. The second test makes
 * sure that an input asking for such a skill on the owner's side is answered with a system of type
 * GameNullInputSystem.
 */
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Tests.Abilities;
using Game.Match.Tests.Simulation;
using Game.Match.Triggers;

namespace Game.Match.Tests.Triggers;

public sealed class TriggeredSkillTests
{
    /// <summary>
    /// The graph does nothing but write 1 under 'ran', so a value found there proves that it was
    /// run.
    /// </summary>
    private const string Answer = "<AbilityGraphItem start='#mark'><flow><WritePersistentDataIntNode name='mark' key='ran' value='1'/></flow></AbilityGraphItem>";

    [Fact]
    public void A_skill_that_an_item_gives_runs_its_graphs_in_the_running_match()
    {
        using var world = new AbilityWorld(0, Answer, Answer);
        var triggers = world.Match.Server.Run(() => world.Abilities.GetComponent<TriggerExecutionController>()!);
        var folder = Directory.CreateTempSubdirectory("skills");
        world.OnServer(() =>
        {
            var referee = new SceneObject("Referee").AddComponent<Whistle>();
            GameCore.MatchReferee = referee;

            File.WriteAllText(Path.Combine(folder.FullName, "Door.xml"), "<BuildingChangeTriggerChecker triggerEnterBuilding='true'/>");
            File.WriteAllText(
                Path.Combine(folder.FullName, "Hideout.xml"),
                "<TriggeredAbilitySkillObject category='Passive' rarity='None' abilityGraph='@Graph0' onSkillReady='@Graph1' triggers='@Door' cooldownAttributeKey='rest'/>");
            var content = Runtime.Current.Get<AssetDatabase>().Open(folder.FullName, "Skills");
            Assert.Empty(content.Check());
            var skill = content.Load<TriggeredAbilitySkillObject>("Hideout")!;
            triggers.AddTriggeredSkill(skill, "rest", 0.0025f);
            triggers.AddTriggeredSkill(skill, "power", 3);
        });
        // The skill has been added but the match is not running, so even the ready graph must
        // wait.
        world.Match.Ticks(3);
        Assert.Null(world.Left("ran", graph: 1));

        world.OnServer(static () => ((Whistle)GameCore.MatchReferee!).At = MatchState.Running);
        world.Match.Ticks(3);
        Assert.Equal(1, world.Left("ran", graph: 1));
        // Being ready does not set off the ability; that takes the trigger.
        Assert.Null(world.Left("ran"));

        world.OnServer(() => triggers.GetComponent<BuildingChangeTriggerBehaviour>()!.OnEnterBuilding());
        world.Match.Ticks(1);
        Assert.Equal(1, world.Left("ran"));
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Clients_cannot_set_off_such_a_skill()
    {
        using var world = new AbilityWorld(0, Answer);
        world.OnServer(() =>
        {
            var factory = new GameInputSystemFactory(world.Abilities.GetComponent<GameInputController>()!);
            var input = new TriggeredAbilityGameInput(new SpecialGameInput(InventorySlotType.Special, 0, 0, default));
            Assert.IsType<GameNullInputSystem>(factory.CreateSystem(input, InputSide.Owner));
        });
    }
}
