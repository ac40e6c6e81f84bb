namespace Engine;

/// <summary>Shows web pages outside of the program.</summary>
public interface ISystemBrowser
{
    void Open(Uri address);
}
