/*
 * Checks that an ability which breaks gives back whatever it took from its player, and nothing
 * that others gave. The main test finds all holding steps by reflection, runs each in a graph that
 * soon fails, and compares snapshots of the player's fields from before, during and after the run.
 * Read and Compare make and compare these snapshots, and Onlooker turns shown effects into a field
 * that they can see. A second test covers invincibility that comes from two sources at once.
 */
using System.Collections;
using System.Reflection;
using Game.Match.Abilities;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Specials;

namespace Game.Match.Tests.Abilities;

/// <summary>Abilities lock or change things of their player. All of that must be undone when an ability breaks.</summary>
public sealed class HoldingTests
{
    /// <summary>A step that waits for 0.1 seconds, and one that fails.</summary>
    private const string Bad = "<WaitSecondsNode name='wait' seconds='0.1' next='#bad'/><LevelFloatValuesNode name='bad' level='3'/>";

    /// <summary>The settings without which these steps change nothing; other steps need none.</summary>
    private static readonly Dictionary<string, string[]> Settings = new()
    {
        ["LockNode"] = ["what='Inventory' origin='AbilitySystemSpecial'", "what='Movement' origin='AbilitySystemSpecial'"],
        ["SetWeaponsRangeModifierNode"] = ["range='3'"],
        ["ChangeSceneObjectLayer"] = ["layer='Ignore Raycast'"],
        ["StartServerSpecialNode"] = ["special='Dash'", "effect='Stun'"],
        ["StartSpecialNode"] = ["special='Dash'", "effect='Stun'"],
        ["StartVFXServerNode"] = ["effect='Stun'"],
    };

    [Fact]
    public void Whatever_a_run_holds_its_player_gets_back_when_it_breaks()
    {
        // A step without an entry in Settings runs once with true and once with false if it has an
        // Enabled property, and otherwise once without attributes. A new holding step is thus
        // covered by itself, unless it needs other attributes to have an effect.
        var steps = typeof(AbilityNodeBase).Assembly.GetTypes()
            .Where(static type => !type.IsAbstract && type.GetInterface("IHoldingStep") != null)
            .SelectMany(static type => Settings.GetValueOrDefault(type.Name, type.GetProperty("Enabled") != null ? ["value='true'", "value='false'"] : [""]).Select(setting => (type.Name, Setting: setting)))
            .ToArray();
        // Graph 0 only waits and fails and serves as the measure for the others. The step at index
        // i has graph i + 1, which starts the step first and then the same wait and failure.
        using var world = new AbilityWorld(1, [$"<AbilityGraphItem start='#wait'><flow>{Bad}</flow></AbilityGraphItem>", .. steps.Select(static step => $"<AbilityGraphItem start='#it, #wait'><flow><{step.Name} name='it' {step.Setting}/>{Bad}</flow></AbilityGraphItem>")]);
        world.Match.ExpectsErrors = true;
        var players = new[] { (world.Match.Server, world.Abilities), (world.Match.Clients[0], world.Own) };
        foreach (var (side, abilities) in players)
            side.Run(() => abilities.SceneObject.AddComponent<Onlooker>());

        // Some values change without any ability, as time passes, and the last special stays stored for clients that connect later.
        var restless = new HashSet<string>();
        // Whatever changes in five runs of graph 0 cannot be the work of a holding step, so these
        // names are left out below.
        for (var i = 0; i < 5; i++)
        {
            var (before, during, after) = Run(0);
            restless.UnionWith(Compare(before, during).Concat(Compare(before, after)));
        }

        var (takers, faults) = (new HashSet<string>(), new List<string>());
        for (var i = 0; i < steps.Length; i++)
        {
            var (before, during, after) = Run(i + 1);
            // What a step takes is what differs while its run is still waiting.
            var taken = Compare(before, during).Except(restless).Where(static name => !name.Contains("SpecialProperties", StringComparison.Ordinal) && !name.Contains("IsDirty", StringComparison.Ordinal)).ToArray();
            if (taken.Length > 0)
                takers.Add(steps[i].Name);

            // A value counts as kept if it is the same after the break as during the run. It need
            // not equal the value from before, since it may have moved on with time.
            faults.AddRange(taken.Where(name => Equals(during[name], after[name])).Select(name => $"{steps[i]} keeps {name}"));
        }

        Assert.Empty(faults);
        // Guards against an empty success: if the steps changed nothing, there would be no faults
        // either. A step with several settings counts once.
        Assert.True(takers.Count >= 18, $"Only {string.Join(", ", takers)} take anything.");

        (Dictionary<string, object?> Before, Dictionary<string, object?> During, Dictionary<string, object?> After) Run(int graph)
        {
            var before = Describe();
            foreach (var (side, abilities) in players)
                side.Run(() => abilities.RunAbility(graph, null));

            // The wait takes 2 ticks, so after one tick the step still holds what it took. The 6
            // ticks that follow contain the break and leave time for the return.
            world.Match.Ticks(1);
            var during = Describe();
            world.Match.Ticks(6);
            return (before, during, Describe());
        }

        Dictionary<string, object?> Describe()
        {
            var state = new Dictionary<string, object?>();
            foreach (var (side, abilities) in players)
            {
                side.Run(() =>
                {
                    state[$"{side == world.Match.Server} layer"] = abilities.SceneObject.Layer;
                    foreach (var part in abilities.GetComponents<Component>())
                        Read($"{side == world.Match.Server} {part.GetType().Name}", part, state, depth: 0);
                });
            }

            return state;
        }
    }

    /// <summary>The run breaks while it still holds the invincibility, or after it has given it back.</summary>
    [Theory]
    [InlineData("#wait")]
    [InlineData("#off, #wait")]
    public void What_somebody_else_gave_stays_when_a_run_breaks(string next)
    {
        // The run's invincibility comes on top of the one given below. If the break took back too
        // much, as it might after #off, the first check would fail. If it took back nothing, the
        // player would still be invincible after the single SetInvincible(false) at the end.
        using var world = new AbilityWorld(0, $"<AbilityGraphItem start='#on'><flow><InvincibilityNode name='on' value='true' next='{next}'/><InvincibilityNode name='off' value='false'/>{Bad}</flow></AbilityGraphItem>");
        world.Match.ExpectsErrors = true;
        world.OnServer(() => world.Abilities.HealthController!.SetInvincible(true));
        world.Run();
        world.Match.Ticks(6);
        Assert.Single(world.Match.Errors);
        world.OnServer(() =>
        {
            Assert.True(world.Abilities.HealthController!.Invincible);
            world.Abilities.HealthController!.SetInvincible(false);
            Assert.False(world.Abilities.HealthController!.Invincible);
        });
    }

    /// <summary>
    /// A key that only one snapshot has is compared with null, so a missing key and a stored null
    /// count as equal.
    /// </summary>
    private static IEnumerable<string> Compare(Dictionary<string, object?> one, Dictionary<string, object?> other) =>
        one.Keys.Union(other.Keys).Where(key => !Equals(one.GetValueOrDefault(key), other.GetValueOrDefault(key)));

    /// <summary>Reads all simple values of a component or of an object in it.</summary>
    private static void Read(string name, object part, Dictionary<string, object?> state, int depth)
    {
        // Climbs through the base types, because reflection does not return their private fields
        // from the derived type. DeclaredOnly keeps each field from being read twice.
        for (var type = part.GetType(); type != null && type != typeof(Component) && type != typeof(object); type = type.BaseType)
        {
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                var value = field.GetValue(part);
                var key = $"{name}.{field.Name}";
                if (value is null or bool or Enum or int or short or string)
                    state[key] = value;
                else if (value is ICollection { Count: var count })
                    state[key] = count;
                else if (depth < 2 && value is not (Component or SceneObject or Delegate) && value.GetType() is { Namespace: { } place } && place.StartsWith("Game.Match", StringComparison.Ordinal))
                    Read(key, value, state, depth + 1);
            }
        }
    }

    /// <summary>Records the effects that a player shows.</summary>
    private sealed class Onlooker : Component, ISpecial, IEffect, IPassiveSkill, IPlayerSkillCooldown
    {
        /// <summary>
        /// Read stores the count of this list, so an effect that was started and not stopped shows
        /// as a difference. Stopping one that was never started leaves the count as it is. Mere
        /// updates record nothing, since they neither begin nor end an effect.
        /// </summary>
        private readonly List<string> _shown = [];

        public void StartSpecial(SpecialProperties properties) => _shown.Add("special");

        public void StopSpecial(SpecialProperties properties) => _shown.Remove("special");

        public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects) => _shown.Add("effect");

        public void StopEffect(EffectType effect, params object[] objects) => _shown.Remove("effect");

        public void UpdateEffect(EffectType effect, params object[] objects)
        {
        }

        public void OnStartPassiveSkillEffect() => _shown.Add("passive");

        public void OnStopPassiveSkillEffect() => _shown.Remove("passive");

        public void StartPlayerSkillCooldown(float duration, float endValue, float elapsed = 0) => _shown.Add("bar");

        public void UpdatePlayerSkillCooldown(float duration, float endValue)
        {
        }

        public void SetCooldownBarPercentage(float percentage)
        {
        }

        public void EndPlayerSkillCooldown() => _shown.Remove("bar");

        public void SetCooldownColor(Color? color)
        {
        }

        public Color GetCooldownColor() => default;
    }
}
