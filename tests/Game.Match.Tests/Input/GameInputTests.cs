using System.Numerics;
using Engine.Network;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Testing;

namespace Game.Match.Tests.Input;

/// <summary>What a player's actions look like on the wire, and what is left of them there.</summary>
public sealed class GameInputTests : RuntimeTest
{
    private const InventorySlotType Special = InventorySlotType.Special;
    private const InventorySlotType Weapon = InventorySlotType.SecondWeapon;

    private static readonly Vector2 Up = Vector2.UnitY;

    public static TheoryData<GameInput, string, int, bool> Inputs => new()
    {
        { new AimGameInput(new AimedSlot(Weapon, Up / 2, isCancelling: true, canUse: false), 258), "01 83 BF 83 3200 02010000", 1, true },
        { new AimHideGameInput(5), "02 0500", 1, true },
        { new SpecialGameInput(Special, 258, 7, 3 * Up), "04 01 02010000 0700 BF 2C01", 0, true },
        { new SpecialUpGameInput(3 * Up, 0, 9), "05 01 00000000 0000 BF 2C01 0900", 0, true },
        { new ShootGameInput(Weapon, 258, 4, 2.5f * Up, Buffered: true), "06 03 02010000 0400 BF F900 01", 0, true },
        { new ConsumableGameInput(InventorySlotType.FirstConsumable, 258, Up, 2), "07 05 02010000 BF 6400 0200", 0, false },
        { new StickerGameInput("hi", 1500), "08 0300 6869 DC05", 1, true },
        { new BufferInput(Weapon, 10, 258, 1, Up), "09 03 0A000000 02010000 01000000 BF 6300", 0, false },
        { new LandingPositionInput(new Vector2(1, -2)), "0A 0000803F 000000C0", 0, false },
        { new CancelSkillGameInput(Special), "0B 01", 0, true },
        { new LandingStickerGameInput(null), "0C 0000", 1, false },
        { new AimShootGameInput(new AimedSlot(Weapon, Up), 258), "0D 43 BF 43 6400 02010000", 0, true },
        { new AimShootCancelGameInput(Weapon, -Up, canceled: true, 300), "0E 83 2C 3F", 0, true },
        { new AimDynamicGameInput(new AimedSlot(Weapon, Up, canUse: false), 1) { IsDragging = true }, "0F 03 BF 03 6400 01000000", 1, true },
        { new AimHideDynamicGameInput(Weapon, Cancelled: true, 258), "10 03 01 02010000", 0, true },
        { new HealGameInput(InventorySlotType.FirstMedKit, 258), "11 08 02010000", 0, false },
        { new NotifyTeamInput(new Vector2(1, -2), NotifyTeamType.Ground), "12 0000803F 000000C0 03", 0, false },
        { new AimGenericGameInput(new AimedSlot(Special, Up, canUse: false), 1), "13 01 BF 01 6400 01000000", 1, true },
        { new AimHideGenericGameInput(Special, 5, Cancelled: true), "14 01 0500 01", 0, true },
        { new MusicAuraSpecialGameInput(Up, 258, MusicAuraType.Damage), "15 01 02010000 0000 BF 6300 0300", 1, true },
        { new MedKitPurchaseInput(InventorySlotType.FirstMedKit, 258), "16 08 02010000", 0, false },
        { new ConsumablePurchaseInput(InventorySlotType.ThirdConsumable, 258), "17 07 02010000", 0, false },
        { new TriggeredAbilityGameInput(Special, 258, 7, 3 * Up), "18 01 02010000 0700 BF 2C01", 0, true },
    };

    [Theory]
    [MemberData(nameof(Inputs))]
    public void Each_kind_has_its_form_and_its_way(GameInput input, string bytes, int channel, bool isBroadcastable)
    {
        var raw = Convert.FromHexString(bytes.Replace(" ", ""));
        Assert.Equal(raw, Write(input));
        Assert.Equal((channel, isBroadcastable), (input.GetSendChannelType(), input.IsBroadcastable()));

        var reader = new NetworkReader(raw);
        var copy = GameInput.Deserialize(reader);
        Assert.Equal(input.GetType(), copy.GetType());
        Assert.Equal(0, reader.Remaining);
        Assert.Equal(raw, Write(copy));
    }

    [Theory]
    [InlineData("00")]
    [InlineData("19")]
    [InlineData("0B0C")]
    [InlineData("1108")]
    public void What_is_no_input_is_refused(string bytes) =>
        Assert.Throws<WireException>(() => GameInput.Deserialize(new NetworkReader(Convert.FromHexString(bytes))));

    [Theory]
    [InlineData(1, 0, 127)]
    [InlineData(-1, 0, 255)]
    [InlineData(-1, -0f, 0)]
    [InlineData(0, 1, 191)]
    [InlineData(0, -1, 63)]
    [InlineData(0, 0, 127)]
    public void A_direction_is_one_of_256(float x, float y, byte packed)
    {
        var direction = new Vector2(x, y);
        Assert.Equal((packed, packed), (PackedDirection.Pack(direction), PackedDirection.PackShare(direction)));
        if (direction != Vector2.Zero)
            Assert.Equal(0, Vector2.Distance(direction, PackedDirection.Unpack(packed)), 0.025f);
    }

    [Theory]
    [InlineData(0.125f, 12, 12)]
    [InlineData(0.015f, 2, 1)]
    [InlineData(2.5f, 250, 249)]
    [InlineData(3, 300, 300)]
    [InlineData(1e9f, ushort.MaxValue, short.MaxValue)]
    public void Lengths_come_in_hundredths(float length, ushort intensity, short magnitude) =>
        Assert.Equal((intensity, magnitude), (PackedDirection.PackIntensity(new Vector2(length, 0)), PackedDirection.PackMagnitude(new Vector2(length, 0))));

    private static byte[] Write(GameInput input)
    {
        var writer = new NetworkWriter();
        input.Serialize(writer);
        return writer.ToArray();
    }
}
