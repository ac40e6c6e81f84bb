Console.WriteLine("Thicket");
