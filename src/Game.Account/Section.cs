using Google.Protobuf;

namespace Game.Account;

/// <summary>The part of an account that belongs to one feature.</summary>
public interface ISection
{
    /// <summary>The name of the message type, under which the server stores the section.</summary>
    string Name { get; }

    /// <summary>Raised when the data is read.</summary>
    event Action? Reading;

    /// <summary>Raised after the data has changed. If several sections change together, each raises it once.</summary>
    event Action? Changed;

    IMessage Message { get; }
    void Read(ByteString bytes);
    internal ISection CopyTo(PlayerAccount account);
    internal void Tell();
}

/// <summary>The part of an account that belongs to one feature: a message with events for its changes.</summary>
/// <remarks>Rules change the message directly and then call <see cref="Touch"/>.</remarks>
public sealed class Section<T> : ISection where T : class, IMessage<T>, new()
{
    private readonly PlayerAccount _account;
    private T _data = new();

    internal Section(PlayerAccount account) => _account = account;

    public event Action? Reading;
    public event Action? Changed;

    public string Name => _data.Descriptor.Name;

    public T Data
    {
        get
        {
            Reading?.Invoke();
            return _data;
        }
    }

    IMessage ISection.Message => _data;

    /// <summary>Replaces the data; null means an empty message.</summary>
    public void Replace(T? data)
    {
        _data = data ?? new T();
        Touch();
    }

    /// <summary>Reports that the data has changed.</summary>
    public void Touch() => _account.Note(this);

    void ISection.Read(ByteString bytes) => _data = new MessageParser<T>(static () => new T()).ParseFrom(bytes);
    ISection ISection.CopyTo(PlayerAccount account) => new Section<T>(account) { _data = _data.Clone() };
    void ISection.Tell() => Changed?.Invoke();

    public override string ToString() => _data.ToString()!;
}
