using Game.Match.Items;

namespace Game.Match.Tests.Health;

/// <summary>An item that revives its owner within a second, once.</summary>
public sealed partial class Defibrillator : Behaviour, IInstantRevive
{
    public int Uses { get; private set; }

    public float ReadyPercentage => Uses == 0 ? 1 : 0;

    public int TicksToRevive => 20;

    public void ServerConsumeInstantRevive() => Uses++;
}
