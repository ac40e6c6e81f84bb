using Engine.Input;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

/// <summary>Uses all specials, a weapon of each kind and all items with the controls on the screen, on a client of a dedicated server.</summary>
/// <remarks>Real hands aim before they use, and the aim must not get in the way. The benchmark "controls" tries all skills in all ways.</remarks>
public sealed class RealHandsTests
{
    private readonly List<string> _faults = [];
    private int _tries;

    [Fact]
    public void Each_skill_does_what_its_player_aims_or_taps_also_on_a_slow_line()
    {
        using var match = new ControlMatch();
        Play(match, delay: 0.04, Gesture.Push, Device.Finger);
        Play(match, delay: 0.18, Gesture.Tap, Device.Finger, Device.Mouse, Device.Gamepad);

        // The server holds a crocodile that aims, and notices the lost connection only after the player's return.
        match.Become(CharacterEnum.Crocodile);
        Try(match, CharacterEnum.Crocodile, InventorySlotType.Special, Gesture.Push, [Device.Finger], Mishap.LostLine);
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
        foreach (var side in match.Sides)
            new ObjectTraces().AssertNoneIsCalledAfterItsEnd(side.Runtime);
    }

    /// <summary>The client has carried out the use already, and the server no longer can.</summary>
    [Theory]
    [InlineData(nameof(Mishap.Stun), "solo")]
    [InlineData(nameof(Mishap.Death), "deathmatch")]
    public void Whatever_happens_in_the_tick_in_which_a_use_arrives_leaves_nothing_behind(string name, string gameMode)
    {
        var mishap = Enum.Parse<Mishap>(name);
        var kinds = new HashSet<(SkillCategory, SkillAimType, bool)>();

        // A deathmatch ends after some minutes.
        foreach (var animals in ControlMatch.Animals.Chunk(11))
        {
            using var match = new ControlMatch(gameMode) { Delay = 0.04 };
            foreach (var animal in animals)
            {
                foreach (var slot in match.Become(animal))
                {
                    if (!kinds.Add(match.KindOf(slot)))
                        continue;

                    Try(match, animal, slot, Gesture.Push, [Device.Finger], mishap, ticksLate: 0);
                    match.Become(animal);
                }
            }

            if (kinds.Add((SkillCategory.MedKit, default, false)))
                Try(match, "med-kit", match.Find(match.Items.First(static item => item.Category == SkillCategory.MedKit)), Gesture.Tap, [Device.Finger], mishap, ticksLate: 0);
        }

        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
    }

    [Fact]
    public void Walking_on_ends_the_specials_that_hold_their_player_in_place()
    {
        using var match = new ControlMatch();
        foreach (var animal in (CharacterEnum[])[CharacterEnum.Flamingo, CharacterEnum.Giraffe, CharacterEnum.Turtle])
        {
            match.Become(animal);
            Assert.True(match.CanWalkOutOfSpecial(), $"{animal}");
        }
    }

    [Fact]
    public void Each_control_has_a_key_and_a_button_of_its_own()
    {
        using var match = new HudMatch();
        var bindings = match.Root.GetComponentsInChildren<SkillControl>(includeInactive: true).Select(static control => control.GetComponent<ControlBinding>()!).ToArray();
        Assert.Equal(bindings.Length, bindings.Select(static binding => binding.Key).Where(static key => key != Key.None).Distinct().Count());
        Assert.Equal(bindings.Length, bindings.Select(static binding => binding.GamepadButton).Where(static button => button != GamepadButton.None).Distinct().Count());
    }

    private void Play(ControlMatch match, double delay, Gesture gesture, params ReadOnlySpan<Device> devices)
    {
        match.Delay = delay;
        var kinds = new HashSet<(SkillCategory, SkillAimType, bool)>();
        foreach (var animal in ControlMatch.Animals)
        {
            foreach (var slot in match.Become(animal))
            {
                if (slot == InventorySlotType.Special || kinds.Add(match.KindOf(slot)))
                    Try(match, animal, slot, gesture, devices);
            }
        }

        // After some seconds beside water, the elephant's trunk is full, which gives it another special.
        match.Become(CharacterEnum.Elephant);
        match.Cover(static box => Math.Abs(box.Up + box.Down) is > 2 and < 8 ? new BiomeTuple(BiomeType.Water, 1) : default);
        match.Wait(2.6);
        Try(match, CharacterEnum.Elephant, InventorySlotType.Special, gesture, devices);
        foreach (var item in match.Items)
            Try(match, item.Name, match.Find(item), gesture, devices);
    }

    private void Try(ControlMatch match, object user, InventorySlotType slot, Gesture gesture, ReadOnlySpan<Device> devices, Mishap mishap = Mishap.None, int? ticksLate = null)
    {
        var device = devices[_tries++ % devices.Length];
        if (match.Use(slot, device, gesture, mishap, ticksLate) is { } fault)
            _faults.Add($"{user}, {slot}, {device} {gesture}, {mishap}: {fault}");
    }
}
