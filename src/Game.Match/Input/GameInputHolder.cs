using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Platform.Geometry;
using Game.Platform.Reporting;

namespace Game.Match.Input;

/// <summary>Turns the local player's controls into inputs.</summary>
public sealed partial class GameInputHolder : NetworkBehaviourHolder<GameInputController>
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial NetworkClient NetworkClient { get; }

    private const short UseDelay = 2;

    /// <summary>Square of the share by which a stick must be pushed to give a direction.</summary>
    private const float ShortestPushSquared = 1e-4f;

    private GameInventoryController? _inventoryController;

    /// <summary>Raised when a slot could not be used, according to this client or to the server.</summary>
    public event Action<InventorySlotType, NetworkErrorType>? OnSlotError;

    /// <summary>Whether the local player can act. In the lobby, the map covers the animal, and the player only chooses where to land.</summary>
    public bool ValidateInput() => IsConnected && !GameInputController.IsInLobby;

    private bool IsConnected => IsLocal && NetworkClient.IsConnected;

    /// <summary>Moves the player in a direction until another one is set or the player stops.</summary>
    public void MoveInput(Vector2 direction)
    {
        if (ValidateInput())
            Behaviour!.MoveInputState = new MoveGameInput(direction, Tick + GameConstants.InputDelay);
    }

    public void StopMoveInput()
    {
        if (Behaviour.Exists())
            Behaviour.MoveInputState = null;
    }

    /// <summary>Fires the weapon in a slot.</summary>
    public void ShootInput(Vector2 direction, InventorySlotType slot, bool canceled)
    {
        if (!canceled && ValidateInput())
            Send(new ShootGameInput(slot, Tick + GameConstants.InputDelay, DelayOf(slot), direction), NetworkErrorType.CantUse);
    }

    /// <summary>Buffers a shot of a weapon that will soon be ready.</summary>
    /// <param name="delay">Ticks until the weapon is ready.</param>
    /// <param name="direction">The direction of the shot.</param>
    /// <param name="slot">The weapon's slot.</param>
    /// <param name="canceled">Whether the player has cancelled the shot.</param>
    public void BufferInput(int delay, Vector2 direction, InventorySlotType slot, bool canceled)
    {
        if (!canceled && ValidateInput())
            Send(new BufferInput(slot, delay, Tick, ShootDelay: 0, direction), NetworkErrorType.None);
    }

    /// <summary>Uses the skill in a slot with automatic aim.</summary>
    public void AutoAimInput(InventorySlotType slot)
    {
        if (ValidateInput())
            Behaviour!.AddAutoAimInput(slot, out _);
    }

    /// <summary>Uses the special in a direction; null means ahead.</summary>
    public void SpecialInputDown(Vector2? direction)
    {
        if (!ValidateInput())
            return;

        const InventorySlotType special = InventorySlotType.Special;
        var input = new SpecialGameInput(special, Tick + GameConstants.InputDelay, DelayOf(special), direction ?? Behaviour!.Forward);
        Send(input, NetworkErrorType.None, serverValidation: _inventoryController.Exists() && _inventoryController.GetSkillInSlot(special) is { ValidateInputOnServerFirst: true });
    }

    /// <summary>Releases a special that charges while its button is held.</summary>
    /// <param name="direction">The direction; ahead if the stick is not pushed.</param>
    /// <param name="heldSeconds">Seconds for which the button was held.</param>
    public void SpecialInputUp(Vector2 direction, float heldSeconds)
    {
        if (!ValidateInput())
            return;

        var towards = direction.LengthSquared() > ShortestPushSquared ? direction : Behaviour!.Forward;
        Send(new SpecialUpGameInput(towards, Tick, (short)(heldSeconds * GameConstants.TicksPerSecond)), NetworkErrorType.None, serverValidation: true);
    }

    /// <summary>Ends the active special.</summary>
    public void SpecialCanceled()
    {
        if (ValidateInput() && !TryCancelSpecial())
            OnSlotError?.Invoke(InventorySlotType.Special, NetworkErrorType.CantUse);
    }

    /// <summary>Ends the active special because its player walks on. Without one, the player has asked for nothing that could be refused.</summary>
    public void WalkOutOfSpecial()
    {
        if (ValidateInput())
            TryCancelSpecial();
    }

    /// <summary>Chooses the song of a musical special.</summary>
    public void MusicAuraInput(Vector2 direction, MusicAuraType type)
    {
        if (ValidateInput() && !Behaviour!.AddInputInBuffer(new MusicAuraSpecialGameInput(direction, Tick, type), sendToServer: true))
            OnSlotError?.Invoke(InventorySlotType.Special, NetworkErrorType.None);
    }

    /// <summary>Uses the consumable or the special in a slot.</summary>
    /// <param name="direction">The direction; null when the stick was not pushed.</param>
    /// <param name="slot">The slot.</param>
    /// <param name="canceled">Whether the player has cancelled the use.</param>
    public void GenericInput(Vector2? direction, InventorySlotType slot, bool canceled)
    {
        if (canceled)
            return;

        if (slot == InventorySlotType.Special)
            SpecialInputDown(direction);
        else if (slot is InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable or InventorySlotType.ThirdConsumable)
            UseConsumableInput(slot, direction ?? Vector2.Zero);
    }

    /// <summary>Uses a consumable, after the server's confirmation.</summary>
    public void UseConsumableInput(InventorySlotType slot, Vector2 direction)
    {
        if (ValidateInput())
            Send(new ConsumableGameInput(slot, Tick, direction, UseDelay), NetworkErrorType.None, serverValidation: true);
    }

    /// <summary>Uses a med-kit.</summary>
    public void UsePotionInput(InventorySlotType slot)
    {
        if (ValidateInput())
            Send(new HealGameInput(slot, Tick), NetworkErrorType.HealWithFullLife);
    }

    /// <summary>Buys a med-kit with gems.</summary>
    public void MedKitPurchaseInput(InventorySlotType slot)
    {
        if (ValidateInput())
            Behaviour!.AddInput(new MedKitPurchaseInput(slot, Tick), sendToServer: true, serverValidation: false);
    }

    /// <summary>Buys the offered consumable with gems.</summary>
    public void ConsumablePurchaseInput(InventorySlotType slot)
    {
        if (ValidateInput())
            Behaviour!.AddInput(new ConsumablePurchaseInput(slot, Tick), sendToServer: true, serverValidation: false);
    }

    /// <summary>Chooses the place to land.</summary>
    public void LandingPositionInput(Vector3 point)
    {
        if (!IsConnected)
            return;

        Behaviour!.AddInput(new LandingPositionInput(point.ToVector2()), sendToServer: true, serverValidation: false);
        if (Core.Client is { } client)
            Analytics.Send(new LandingChosen(client.MatchId, Behaviour.Transform.Position.ToVector2(), point.ToVector2()));
    }

    /// <summary>Shows a sticker to other players while they choose their landing places.</summary>
    public void LandingStickerInput(string type)
    {
        if (IsConnected)
            Behaviour!.AddInputInBuffer(new LandingStickerGameInput(type), sendToServer: true);
    }

    /// <summary>Shows a sticker above the player.</summary>
    public void StickerInput(string type)
    {
        if (ValidateInput() && !Behaviour!.AddInputInBuffer(new StickerGameInput(type, StickerGameInput.UsualDuration), sendToServer: true))
            OnSlotError?.Invoke(InventorySlotType.Special, NetworkErrorType.None);
    }

    protected override void OnBehaviourSet() =>
        _inventoryController = Behaviour.Exists() ? Behaviour.GetComponent<GameInventoryController>() : null;

    protected override void OnBehaviourStart()
    {
        if (!IsLocal)
            return;

        // After watching another player, the holder gets a controller back to which it has subscribed already.
        Behaviour!.OnSlotError -= OnSlotErrorHandler;
        Behaviour.OnSlotError += OnSlotErrorHandler;
    }

    private void OnSlotErrorHandler(InventorySlotType slot, NetworkErrorType error) => OnSlotError?.Invoke(slot, error);

    private void Send<T>(T input, NetworkErrorType errorOnRefusal, bool serverValidation = false) where T : struct, IInventorySlotGameInput<T>
    {
        if (!Behaviour!.AddInput(input, sendToServer: true, serverValidation))
            OnSlotError?.Invoke(input.SlotType, errorOnRefusal);
    }

    private bool TryCancelSpecial() => Behaviour!.AddInput(new CancelSkillGameInput(InventorySlotType.Special), sendToServer: true, serverValidation: true);

    private short DelayOf(InventorySlotType slot) =>
        _inventoryController.Exists() ? (short)_inventoryController.GetSlotPossibleDelay(slot) : (short)0;

    /// <summary>Ticks until the aim is hidden: when the use that follows it happens. Hiding the aim does not reserve a use itself.</summary>
    private short DelayOfHiding(InventorySlotType slot) =>
        _inventoryController.Exists() ? (short)_inventoryController.Uses.GetDelay(slot) : (short)0;

    [AnalyticsEvent("LandingMinigameAction")]
    private sealed record LandingChosen(string MatchId, Vector2 PositionBefore, Vector2 PositionAfter);
}
