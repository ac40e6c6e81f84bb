/*
 * Guards the reuse of input systems. The first test creates two systems for each kind and input,
 * fills the fields of one with odd values, sets both up with the same input and reports the fields
 * that still differ. A field that Setup forgets thus shows up by name. The second test fires twice
 * in a match and checks that each shot has a projectile number of its own, which is the one field
 * that the comparison leaves out.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Tests.Inventory;
using Game.Match.Weapons;

namespace Game.Match.Tests.Input;

/// <summary>One system executes many inputs, and must not keep anything of the last one.</summary>
public sealed class ReuseTests
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    [Fact]
    public void A_used_system_is_like_a_new_one_once_it_has_its_input()
    {
        using var world = new FighterWorld(clients: 0);
        foreach (var (name, skill) in new[] { ("Bow", SkillRarity.Common), ("Trap", SkillRarity.None) })
            world.Add(name, skill);

        world.OnServer(static fighter =>
        {
            Func<GameInputSystem>[] kinds =
            [
                .. Classes.With<FiresAttribute>().Select(static kind => (Func<GameInputSystem>)kind.Create),
                .. Classes.With<StartsAttribute>().Select(static kind => (Func<GameInputSystem>)kind.Create),
                .. Classes.With<CancelsAttribute>().Select(static kind => (Func<GameInputSystem>)kind.Create),
                .. Classes.With<ConsumesAttribute>().Select(static kind => (Func<GameInputSystem>)kind.Create),
                .. Classes.With<CarriesOutAttribute>().Select(static kind => (Func<GameInputSystem>)kind.Create),
            ];
            // Systems that outlive their execution are left out. Each call of kind creates another
            // system, so the used and the fresh one are separate objects. The query is lazy and
            // runs in the assertion below, still on the server.
            var faults = kinds.Where(static kind => !kind().OutlivesExecution).SelectMany(kind => InputsOf(kind().GetType()).SelectMany(input => FindTraces(kind(), kind(), input, fighter)));
            Assert.Empty(faults);
        });
    }

    [Fact]
    public void Shots_one_after_the_other_share_a_system_but_no_number()
    {
        using var world = new FighterWorld(clients: 0);
        world.Add("Bow", SkillRarity.Common);
        var numbers = new List<int>();
        world.OnServer(fighter => fighter.AddComponent<Listener>().Numbers = numbers);
        for (var i = 0; i < 2; i++)
        {
            // The ticks after each shot let it execute before the next one is added.
            world.OnServer(static fighter => Assert.True(fighter.GetComponent<GameInputController>()!.AddInput(
                new ShootGameInput(InventorySlotType.FirstWeapon, GameCore.Tick, 0, System.Numerics.Vector2.UnitX), sendToServer: false, serverValidation: false)));
            world.Match.Ticks(2);
        }

        Assert.Equal(2, numbers.Distinct().Count());
    }

    private static IEnumerable<string> FindTraces(GameInputSystem used, GameInputSystem fresh, Type input, GameInventoryController player)
    {
        var fields = FieldsOf(used.GetType()).ToArray();
        // This happens before the setup, so whatever the setup does not assign keeps its odd value
        // and differs from the fresh system.
        foreach (var field in fields)
            field.SetValue(used, Used(field.FieldType));

        foreach (var system in (GameInputSystem[])[used, fresh])
        {
            (system.PlayerObject, system.PlayerNetId, system.Side, system.IsReceived, system.ExecutionTick) = (player.SceneObject, 1, InputSide.Server, true, 5);
            SetUp(system, input);
        }

        // The projectile number is exempt, as it must differ from shot to shot. Equals compares
        // boxed values, so structs are compared by their content.
        return fields
            .Where(field => field.Name != $"<{nameof(ShootGameInputSystem.ProjectileId)}>k__BackingField" && !Equals(field.GetValue(used), field.GetValue(fresh)))
            .Select(field => $"{used.GetType().Name}.{field.Name}");
    }

    /// <summary>
    /// Reflection does not return the private fields of base classes, so each class is asked for
    /// its own fields, up to object.
    /// </summary>
    private static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        type == typeof(object) ? [] : [.. type.GetFields(Own), .. FieldsOf(type.BaseType!)];

    /// <summary>A value that differs from the type's default.</summary>
    private static object? Used(Type type)
    {
        if (!type.IsValueType)
            return null;
        // A boxed nullable is just its boxed value, so a value of the underlying type can be
        // assigned to the field.
        if (Nullable.GetUnderlyingType(type) is { } given)
            return Used(given);
        if (type == typeof(bool))
            return true;
        if (type.IsPrimitive)
            return Convert.ChangeType(99, type, null);
        if (type.IsEnum)
            return Enum.ToObject(type, 99);

        // The struct is created in its box without running a constructor. Its fields are set in
        // that same box, which is why the value must stay an object until it is returned.
        var value = RuntimeHelpers.GetUninitializedObject(type);
        foreach (var field in type.GetFields(Own))
            field.SetValue(value, Used(field.FieldType));

        return value;
    }

    /// <summary>The interfaces through which a system gets its kinds of inputs.</summary>
    private static IEnumerable<Type> InputsOf(Type system) =>
        system.GetInterfaces().Where(static one => one.IsConstructedGenericType && one.GetGenericTypeDefinition() == typeof(ICarriesOut<>));

    private static void SetUp(GameInputSystem system, Type kind)
    {
        // Takes the first row of the table whose input has the type that the interface names.
        // First throws if there is none, so a new kind of input that a system carries out needs a
        // row in GameInputTests.
        var input = GameInputTests.Inputs.Select(static row => row.Data.Item1.Input).First(kind.GenericTypeArguments[0].IsInstanceOfType);
        // The method is looked up on the interface, so this also works for a system that
        // implements several of them or does so explicitly.
        kind.GetMethod(nameof(ICarriesOut<>.Setup))!.Invoke(system, [input]);
    }

    private sealed class Listener : Component, IShootable
    {
        public List<int> Numbers { get; set; } = [];

        public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Numbers.Add(projectileId);
    }
}
