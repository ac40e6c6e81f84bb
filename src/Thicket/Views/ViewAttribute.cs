using Engine.Rendering;

namespace Thicket.Views;

/// <summary>Shows content of a kind on its own.</summary>
internal interface IView
{
    /// <summary>Makes what is to be seen; false for the names of other content.</summary>
    static abstract bool Show(string name);
}

/// <summary>Writes pictures of itself that show more than one moment.</summary>
internal interface IPictured
{
    void Save(IRenderDevice device, string file);
}

/// <summary>Lets the command "view" ask a class whether it shows what was asked for.</summary>
internal sealed class ViewAttribute : ClassAttribute
{
    /// <summary>Asked only when nothing else shows it.</summary>
    public bool IsFallback { get; init; }

    public Func<string, bool> Show { get; private set; } = null!;

    public void For<T>() where T : IView => Show = static name => T.Show(name);
}
