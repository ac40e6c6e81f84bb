namespace Engine.Network.Tests.Objects;

/// <summary>A component that sends its state only to the clients that observe it.</summary>
public partial class Cat : NetworkBehaviour
{
    [Sync] public partial int Lives { get; set; } = 9;
    [Sync] public partial int Mice { get; set; }

    public List<int> Heard { get; } = [];

    protected internal override float SendInterval => 0;

    protected internal override bool IsPrivate => true;

    private void OnLivesChanging(int lives) => Heard.Add(lives);
}
