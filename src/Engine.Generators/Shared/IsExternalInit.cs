namespace System.Runtime.CompilerServices;

/// <summary>Lets records compile for the framework that the compiler loads analyzers with.</summary>
internal static class IsExternalInit;
