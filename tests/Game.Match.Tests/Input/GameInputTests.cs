/*
 * Checks the bytes of the inputs in a table, in both directions. A row pairs an input with its
 * expected bytes and two delivery flags; the theory writes the input, then reads the bytes back
 * and writes them again. Sample hides the struct type of a row so that one theory can run them
 * all, while Sample<T> keeps it for the generic calls. The other tests cover refused bytes and the
 * rounding in PackedDirection. ReuseTests takes its inputs from the same table.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Testing;

namespace Game.Match.Tests.Input;

/// <summary>Tests the format of inputs on the network, and the precision that they keep.</summary>
public sealed class GameInputTests : RuntimeTest
{
    private const InventorySlotType Special = InventorySlotType.Special;
    private const InventorySlotType Weapon = InventorySlotType.SecondWeapon;

    private static readonly Vector2 Up = Vector2.UnitY;

    /// <summary>
    /// The bytes are hexadecimal and little-endian, with the kind first. In the first row 83 is
    /// slot 3 with the bit 80 for cancelling, BF is 191 for straight up, 3200 is 50 hundredths and
    /// 02010000 is 258. A slot that can be used has the bit 40, as in 43. Texts carry their length
    /// plus one, so two letters start with 0300 and null is 0000.
    /// </summary>
    public static TheoryData<Sample, string, bool, bool> Inputs => new()
    {
        { Sample.Of(new AimGameInput(new AimedSlot(Weapon, Up / 2, isCancelling: true, canUse: false), 258)), "01 83 BF 83 3200 02010000", false, true },
        { Sample.Of(new AimHideGameInput(5)), "02 0500", false, true },
        { Sample.Of(new SpecialGameInput(Special, 258, 7, 3 * Up)), "04 01 02010000 0700 BF 2C01", true, true },
        { Sample.Of(new SpecialUpGameInput(3 * Up, 0, 9)), "05 01 00000000 0000 BF 2C01 0900", true, true },
        { Sample.Of(new ShootGameInput(Weapon, 258, 4, 2.5f * Up, Buffered: true)), "06 03 02010000 0400 BF F900 01", true, true },
        { Sample.Of(new ConsumableGameInput(InventorySlotType.FirstConsumable, 258, Up, 2)), "07 05 02010000 BF 6400 0200", true, false },
        { Sample.Of(new StickerGameInput("hi", 1500)), "08 0300 6869 DC05", false, true },
        { Sample.Of(new BufferInput(Weapon, 10, 258, 1, Up)), "09 03 0A000000 02010000 01000000 BF 6300", true, false },
        { Sample.Of(new LandingPositionInput(new Vector2(1, -2))), "0A 0000803F 000000C0", true, false },
        { Sample.Of(new CancelSkillGameInput(Special)), "0B 01", true, true },
        { Sample.Of(new LandingStickerGameInput(null)), "0C 0000", false, false },
        { Sample.Of(new AimShootGameInput(new AimedSlot(Weapon, Up), 258)), "0D 43 BF 43 6400 02010000", true, true },
        { Sample.Of(new AimShootCancelGameInput(Weapon, -Up, canceled: true, 300)), "0E 83 2C 3F", true, true },
        { Sample.Of(new AimDynamicGameInput(new AimedSlot(Weapon, Up, canUse: false), 1, isDragging: true)), "0F 03 BF 03 6400 01000000", false, true },
        { Sample.Of(new AimHideDynamicGameInput(Weapon, Cancelled: true, 258)), "10 03 01 02010000", true, true },
        { Sample.Of(new HealGameInput(InventorySlotType.FirstMedKit, 258)), "11 08 02010000", true, false },
        { Sample.Of(new NotifyTeamInput(new Vector2(1, -2), NotifyTeamType.Ground)), "12 0000803F 000000C0 03", true, false },
        { Sample.Of(new AimGenericGameInput(new AimedSlot(Special, Up, canUse: false), 1)), "13 01 BF 01 6400 01000000", false, true },
        { Sample.Of(new AimHideGenericGameInput(Special, 5, Cancelled: true)), "14 01 0500 01", true, true },
        { Sample.Of(new MusicAuraSpecialGameInput(Up, 258, MusicAuraType.Damage)), "15 01 02010000 0000 BF 6300 0300", false, true },
        { Sample.Of(new MedKitPurchaseInput(InventorySlotType.FirstMedKit, 258)), "16 08 02010000", true, false },
        { Sample.Of(new ConsumablePurchaseInput(InventorySlotType.ThirdConsumable, 258)), "17 07 02010000", true, false },
        { Sample.Of(new TriggeredAbilityGameInput(new SpecialGameInput(Special, 258, 7, 3 * Up))), "18 01 02010000 0700 BF 2C01", true, true },
    };

    [Theory]
    [MemberData(nameof(Inputs))]
    public void Each_kind_has_its_form_and_its_way(Sample input, string bytes, bool isReliable, bool isRelayed)
    {
        var raw = Convert.FromHexString(bytes.Replace(" ", ""));
        Assert.Equal(raw, input.Write());
        Assert.Equal((isReliable, isRelayed), (input.Kind.IsReliable, input.Kind.IsRelayed));
        Assert.Equal(raw, input.WriteCopyOf(raw));
    }

    [Theory]
    [InlineData("00")]
    [InlineData("19")]
    [InlineData("0B0C")]
    [InlineData("1108")]
    public void What_is_no_input_is_refused(string bytes) =>
        Assert.Throws<WireException>(() =>
        {
            // Either the lookup of the kind or the reading of its slot must throw: 00 and 19 lie
            // outside the table's 01 to 18, 0B0C names slot 0C, and 1108 stops where four more
            // bytes should follow.
            var reader = new NetworkReader(Convert.FromHexString(bytes));
            GameInput.KindOf((InputType)reader.ReadByte()).ReadSlot(reader);
        });

    [Theory]
    [InlineData(1, 0, 127)]
    [InlineData(-1, 0, 255)]
    [InlineData(-1, -0f, 0)]
    [InlineData(0, 1, 191)]
    [InlineData(0, -1, 63)]
    [InlineData(0, 0, 127)]
    public void A_direction_is_one_of_256(float x, float y, byte packed)
    {
        // The angle from -180 to 180 degrees is spread over 0 to 255 and cut off: straight up is
        // three quarters of the circle, 191.25, so 191. To the left, the sign of a zero y decides
        // between the two ends, 255 and 0.
        var direction = new Vector2(x, y);
        Assert.Equal((packed, packed), (PackedDirection.Pack(direction), PackedDirection.PackShare(direction)));
        // A zero vector packs to 127 like a direction to the right, so it cannot come back. The
        // tolerance is just over one step, 2π/255 or about 0.0246.
        if (direction != Vector2.Zero)
            Assert.Equal(0, Vector2.Distance(direction, PackedDirection.Unpack(packed)), 0.025f);
    }

    /// <summary>
    /// Intensity is rounded, with 12.5 going to the even 12, while magnitude can come out one
    /// lower, as 249 for 2.5. Lengths that are too large stop at the maximum of each type instead
    /// of wrapping round.
    /// </summary>
    [Theory]
    [InlineData(0.125f, 12, 12)]
    [InlineData(0.015f, 2, 1)]
    [InlineData(2.5f, 250, 249)]
    [InlineData(3, 300, 300)]
    [InlineData(1e9f, ushort.MaxValue, short.MaxValue)]
    public void Lengths_come_in_hundredths(float length, ushort intensity, short magnitude) =>
        Assert.Equal((intensity, magnitude), (PackedDirection.PackIntensity(new Vector2(length, 0)), PackedDirection.PackMagnitude(new Vector2(length, 0))));

    /// <summary>An input of any kind.</summary>
    public abstract record Sample(InputAttribute Kind, object Input)
    {
        public static Sample Of<T>(T input) where T : struct, IGameInput<T> => new Sample<T>(input);

        public abstract byte[] Write();

        /// <summary>Reads an input of the same kind, and writes it again.</summary>
        public abstract byte[] WriteCopyOf(byte[] raw);
    }

    private sealed record Sample<T>(T Value) : Sample(GameInput.KindOf<T>(), Value) where T : struct, IGameInput<T>
    {
        public override byte[] Write() => Write(Value);

        public override byte[] WriteCopyOf(byte[] raw)
        {
            var reader = new NetworkReader(raw);
            // Read<T> starts behind the kind, so this byte must be consumed first. Nothing may
            // remain afterwards, because inputs follow each other in a message without a gap.
            Assert.Equal(Kind.Key, (InputType)reader.ReadByte());
            var copy = GameInput.Read<T>(reader);
            Assert.Equal(0, reader.Remaining);
            return Write(copy);
        }

        private static byte[] Write(T input)
        {
            var writer = new NetworkWriter();
            input.Serialize(writer);
            return writer.ToArray();
        }
    }
}
